#include "puzzles/colouring/rub_clear.h"

#include "framework/core/analytics/analytics_manager.h"
#include "puzzles/scene/touch_input.h"

namespace lumo::Puzzles {

REGISTER_TYPE(Puzzle_ClearFullGray)

void Puzzle_ClearFullGray::PrepareElement() {
  ScaleElement(ScaleForScreen());
  slicer->RenderItemElement(currentObject->transform);
  currentObject->SetRendererActive(false);
  Ref<MeshRenderer> quad = slicer->GrayRendererQuad();
  quad->texture = slicer->OutlinedElement(Assets::Find<Material>("outline"));
  _paintTexture = RenderTexture::Create(this, quad->texture->width, quad->texture->height);
  quad->material = cover;
  quad->OwnMaterial()->textures["_MaskTex"] = _paintTexture;
  quad->transform->SetParent(currentObject->transform);
  quad->SetActive(true);
}

void Puzzle_ClearFullGray::Activate() {
  slicer->FinishDrawing();
  _fillDetection.CountHitPoints(currentObject);
  StartRoutine(StartTutorial());
}

void Puzzle_ClearFullGray::Deactivate() {
  _stroke.End();
  if (currentObject) FadeRest();
  _paintTexture->Destroy();
  slicer->Release();
}

// The round is over at once, and what it painted on goes with it: the rest fades on a picture of its own.
void Puzzle_ClearFullGray::FadeRest() {
  Ref<MeshRenderer> quad = slicer->GrayRendererQuad();
  Ref<SceneObject> rest = SceneObject::Create("Rest", quad->transform->Parent());
  Ref<RenderTexture> picture = RenderTexture::Create(rest, quad->texture->width, quad->texture->height);
  picture->CopyFrom(quad->texture, quad->material);
  Ref<MeshRenderer> renderer = rest->Add<MeshRenderer>();
  renderer->transform->SetLocalPosition(quad->transform->LocalPosition());
  renderer->transform->SetLocalScale(quad->transform->LocalScale());
  renderer->transform->SetParent(currentObject->TR_Picture);  // which moves already
  renderer->mesh = quad->mesh;
  renderer->texture = picture;
  renderer->layer = quad->layer;
  renderer->order = quad->order;
  Tween::Fade(renderer, 0, 0.2f).OnComplete([rest] { Destroy(rest); });
}

void Puzzle_ClearFullGray::OnUpdate() {
  if (!IsPlaying()) return;
  std::vector<Vec2> points = _stroke.Advance();
  LeaveTrail(_stroke.Finger(), 0.3f);
  if (_stroke.Finger()) handShowing->Stop();
  if (points.empty()) return;
  Stamp(_paintTexture, slicer->GrayRendererQuad()->WorldBounds(), points, brushSize);
  if (CrossPlatformInputRoreDiziro::InputClick) _fillDetection.UpdateHitOnTap(points[0]);
  _fillDetection.UpdateHitCount(points, brushSize);
  if (_fillDetection.IsEnough()) ReportDone();
}

Routine Puzzle_ClearFullGray::StartTutorial() {
  for (bool isFirst = true;;) {
    co_await Seconds(halpingHandtime);
    if (!_stroke.Finger()) {
      if (std::exchange(isFirst, false)) ManagerSounds::PlayEffect(handShowingSound);
      AnalyticsManager::LogEvent("help", "pid", puzzleID);
      float y = currentObject->center->Position().y;
      co_await handShowing->Rub({-3, y}, {3, y});
    }
    co_await Until([this] { return !_stroke.Finger(); });
  }
}

// ---- the count

static constexpr float kReach = 0.4f;

std::pair<int, int> FillDetection::Round(Vec2 point) {
  return {static_cast<int>(std::floor(point.x)), static_cast<int>(std::floor(point.y))};
}

bool FillDetection::Hits(Vec2 point, float radius) const {
  return std::ranges::any_of(_item->arrayLayers, [&](const Layer& layer) {
    return layer.collider && layer.collider->WorldArea().OverlapsCircle(point, radius);
  });
}

void FillDetection::CountHitPoints(const Ref<ItemObject>& item) {
  _item = item;
  _coords.clear();
  _maxHitCount = 0;
  Rect view = Camera::Main()->View();
  for (float x = view.x; x < view.Max().x; ++x)
    for (float y = view.y; y < view.Max().y; ++y) _maxHitCount += Hits({x, y}, kReach);
}

void FillDetection::UpdateHitOnTap(Vec2 point) {
  for (float x : {point.x - 1, point.x, point.x + 1})
    for (float y : {point.y - 1, point.y, point.y + 1})
      if (Hits({x, y}, 0.5f)) _coords.insert(Round({x, y}));
}

// All that is bare below the brush, or a picture that has all its colours again would have to be rubbed on.
void FillDetection::UpdateHitCount(const std::vector<Vec2>& points, float brush) {
  const float aside = 0.7f * brush;
  for (Vec2 point : points)
    for (Vec2 bare :
         {point, point + Vec2{aside, 0}, point - Vec2{aside, 0}, point + Vec2{0, aside}, point - Vec2{0, aside}})
      if (!IsRubbed(bare) && Hits(bare, kReach)) _coords.insert(Round(bare));
}

bool FillDetection::IsEnough() const {
  constexpr float winPercent = 0.8f;
  return static_cast<float>(_coords.size()) > winPercent * static_cast<float>(_maxHitCount);
}

}  // namespace lumo::Puzzles
