#include "puzzles/pieces/drag_element.h"

#include "framework/ui/audio/speech.h"
#include "framework/ui/utils.h"
#include "puzzles/pieces/element_positioner.h"
#include "puzzles/pieces/loose_things.h"
#include "toolkit/effects/effects.h"

namespace lumo::Puzzles {

REGISTER_TYPE(ItemDragElement)
REGISTER_TYPE(Puzzle_DragElement)

void Puzzle_DragElement::PrepareElement() {
  _currentObjectScale = currentObject->transform->LocalScale();
  currentObject->transform->SetLocalScale(0.6f);
  slicer->RenderItemElement(currentObject->transform);
  currentObject->SetRendererActive(false);
  Ref<MeshRenderer> silhouette = slicer->GrayRendererQuad();
  silhouette->texture = slicer->OutlinedElement(outlineMaterial);
  silhouette->material = nullptr;
  silhouette->transform->SetParent(currentObject->transform);
}

void Puzzle_DragElement::Activate() {
  slicer->FinishDrawing();
  _touchedSilhouette = false;
  Ref<MeshRenderer> silhouette = slicer->GrayRendererQuad();
  silhouette->transform->SetParent(transform);
  silhouette->SetActive(true);
  Tween::Scale(silhouette, 1.0f, 0.3f).SetFrom(0.3f);
  StartRoutine(Offer());
  StartRoutine(StartTutorial());
}

Routine Puzzle_DragElement::Offer() {
  std::vector<Ref<ItemObject>> originals = Utils::GetElementsDistinctRandomly(currentObject->OthersOfItsTheme(), 2);
  originals.push_back(currentObject->Original());
  Utils::Shuffle(originals);
  Rect view = Camera::Main()->View();
  for (size_t i = 0; i < originals.size(); ++i) {
    Vec2 slot = ElementPositionerCutOut::PositionElement(view, currentObject->Bounds(), 3, i);
    Ref<ItemDragElement> element = _arrayActiveGameobjects.emplace_back(Copy(itemDragPrefab, transform));
    element->Carry(originals[i]->Instantiate(), {slot.x, slot.y - 0.15f * view.Max().y});
    element->onDragEnd = {this, &Puzzle_DragElement::OnDragEnd};
    if (originals[i] == currentObject->Original()) _currentPuzzleObject = element;
  }
  co_await Seconds(0.35f);
  for (auto& element : _arrayActiveGameobjects) {
    co_await Seconds(0.45f);
    element->Appear(currentObject->center->Position());
  }
  // The first hint is too far off to be the only one that asks.
  if (IsPlaying() && !PlaceOfHeld(_arrayActiveGameobjects)) ManagerSounds::PlayEffect(handShowingSound);
}

// The middle of an animal may lie between its legs: for the right thing the whole box counts.
bool Puzzle_DragElement::IsOnSilhouette(const Ref<ItemDragElement>& element) const {
  const Vec2 point = element->Position();
  return element == _currentPuzzleObject ? currentObject->Bounds().Contains(point) : currentObject->OverlapPoint(point);
}

void Puzzle_DragElement::OnUpdate() {
  if (!IsPlaying()) return;
  std::optional<Vec2> held = PlaceOfHeld(_arrayActiveGameobjects);
  LeaveTrail(held);
  if (held) handShowing->Stop();
  bool isOver = std::ranges::any_of(_arrayActiveGameobjects, [this](auto& element) {
    return element->state == ItemDrag::kDragged && IsOnSilhouette(element);
  });
  if (std::exchange(_touchedSilhouette, isOver) == isOver) return;
  if (isOver) ManagerSounds::PlayEffect("fx_pop1");
  Ref<Transform> silhouette = slicer->GrayRendererQuad()->transform;
  Tween::KillTarget(silhouette);
  Tween::Scale(silhouette, isOver ? 1.1f : 1.0f, isOver ? 0.06f : 0.03f);
}

void Puzzle_DragElement::OnDragEnd(Ref<ItemDragElement> element) {
  if (!IsOnSilhouette(element)) return element->GoToStartPosition();
  if (element == _currentPuzzleObject) {
    Speech::ForgetMistakes();
    Reward(element->Position());
    return ReportDone();
  }
  ManagerSounds::PlayEffect("fx_wrong7");
  OnMistakeMade.Raise();
  element->ShakeAndBack();
}

void Puzzle_DragElement::Deactivate() {
  ClearActiveObjects();
  slicer->Release();
  if (currentObject) Tween::Scale(currentObject, _currentObjectScale, 0.35f);
}

// The right one gives its place to the picture itself.
void Puzzle_DragElement::ClearActiveObjects() {
  for (auto& element : std::exchange(_arrayActiveGameobjects, {})) {
    const Ref<SceneObject> gone = element->object;
    if (element == _currentPuzzleObject) {
      Destroy(gone);
      continue;
    }
    element->SetState(ItemDrag::kHidden);
    element->CancelCalls();  // it may be shaking, and would go home
    Tween::KillTarget(element);
    PopAway(element).OnComplete(this, [gone] { Destroy(gone); });
  }
}

Routine Puzzle_DragElement::StartTutorial() {
  for (;;) {
    co_await Seconds(halpingHandtime);
    if (!_currentPuzzleObject || PlaceOfHeld(_arrayActiveGameobjects)) continue;
    SayHint(handShowingSound);
    co_await handShowing->Drag(_currentPuzzleObject->DefaultPosition(), currentObject->center->Position());
  }
}

// ---- an offered item

void ItemDragElement::Carry(const Ref<ItemObject>& copy, Vec2 slot) {
  float a = Screen::Aspect();
  defaultScale = std::clamp(0.1073f * a + 0.0704f * a * a - 0.0322f * a * a * a + 0.1622f, 0.35f, 0.45f);
  SetDefaultPosition(slot);
  itemObject = copy;
  copy->SetAnimationActive(false);
  copy->SetColliderActive(false);
  copy->DisableShadow();
  copy->transform->SetParent(transform, false);
  copy->transform->SetLocalPosition(Vec2{0, -copy->center->LocalPosition().y});
}

void ItemDragElement::Appear(Vec2 from) {
  SetPosition(from);
  SetActive(true);
  SetState(kReady);
  Tween::Scale(this, defaultScale, 0.4f).SetFrom(0.2f);
  Tween::Jump(this, _defaultPosition, {.power = 2, .duration = 0.15f}).OnComplete(this, [this] {
    ManagerSounds::PlayEffect("fx_cartoonjump1");
    ArrivedHome();
  });
}

void ItemDragElement::ArrivedHome() {
  SetSortingOrder(SlicePiece::kRestOrder);
  glowObject->SetActive(true);
  DOYoYoMoveY(this, 0.6f, Ease::Linear);
}

void ItemDragElement::TouchDown() {
  Tween::KillTarget(this);
  Tween::Scale(this, defaultScale + 0.15f, 0.1f);
  SetSortingOrder(SlicePiece::kHeldOrder);
  glowObject->SetActive(false);
  ManagerSounds::PlayEffect(itemObject->elementName);
}

// It can be caught on its way, as on its way in.
void ItemDragElement::GoToStartPosition() {
  SetState(kReady);
  Tween::KillTarget(this);
  transform->SetAngle(0);
  itemObject->SetOriginalColor();
  Tween::Scale(this, defaultScale, 0.1f);
  Tween::Jump(this, _defaultPosition, {.power = 2, .duration = 0.7f}).OnComplete(this, &ItemDragElement::ArrivedHome);
}

void ItemDragElement::ShakeAndBack() {
  itemObject->SetColor({1, 0, 0, 0.9f});
  Tween::ShakeRotation(this, {.duration = 0.3f, .strength = 50, .randomness = 30, .fadeOut = false});
  CallLater(0.2f, {this, &ItemDragElement::GoToStartPosition});
}

}  // namespace lumo::Puzzles
