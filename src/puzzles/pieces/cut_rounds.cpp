#include "puzzles/pieces/cut_rounds.h"

#include "puzzles/pieces/element_positioner.h"
#include "puzzles/pieces/loose_things.h"
#include "toolkit/effects/effects.h"
#include "toolkit/effects/refuse.h"

namespace lumo::Puzzles {

REGISTER_TYPE(Puzzle_ShapePieces)
REGISTER_TYPE(CutOutSliceSystem)

static constexpr float kEntranceScale = 0.2f;

// What loose pieces keep clear of: the picture, the buttons in the upper corners, and the row of stars between them.
static std::vector<Rect> TakenBy(const Rect& picture) {
  constexpr float corner = 2.4f, row = 1;
  const Rect view = Camera::Main()->View();
  const Vec2 top = view.Max() - Vec2{corner, corner};
  return {picture,
          {view.x, top.y, corner, corner},
          {top.x, top.y, corner, corner},
          {view.x, view.Max().y - row, view.width, row}};
}

std::vector<Slicer::Ring> CutRound::RenderAndGetRings(size_t pattern) {
  slicer->RenderItemElement(currentObject->transform);
  currentObject->SetRendererActive(false);
  ElementData cuts = currentObject->Cuts();
  std::vector<Slicer::Ring> rings;
  for (const Shape& shape : cuts.arrayPatterns.at(pattern).arrayShapes)
    rings.push_back(Slicer::RingOn(currentObject->TR_Picture, shape.arrayPoints, {}));
  return rings;
}

void CutRound::DrawPieces() {
  _currentScore = 0;
  _pieces = slicer->DrawPieces<SliceItemDrag>();
  for (auto& piece : _pieces) {
    piece->onPlaced.Add(this, &CutRound::IncressScore);
    piece->onDropped.Add(this, [this](SlicePiece::Drop drop) {
      if (drop == SlicePiece::Drop::Taken) ManagerSounds::PlayEffect("fx_drop2");
      if (drop == SlicePiece::Drop::WrongPlace) OnMistakeMade.Raise();
    });
  }
}

Ref<SliceItemDrag> CutRound::NextPiece() const {
  for (auto& piece : _pieces)
    if (piece->place->Outline()->Enabled()) return piece;
  return nullptr;
}

void CutRound::IncressScore(Ref<SlicePlace> place) {
  ++_currentScore;
  place->Outline()->SetEnabled(false);  // a drop on it is no mistake from now on
  Reward(place->Position(), 0.3f);
  NextPiece() ? slicer->RenderOutline() : ReportDone();
}

void CutRound::OnUpdate() {
  if (!IsPlaying()) return;
  std::optional<Vec2> held = PlaceOfHeld(_pieces);
  LeaveTrail(held);
  if (held) handShowing->Stop();
}

void CutRound::Deactivate() {
  _pieces.clear();
  slicer->Release();
}

Routine CutRound::StartTutorial() {
  for (;;) {
    int lastFilledCount = _currentScore;
    co_await Seconds(halpingHandtime);
    Ref<SliceItemDrag> piece = NextPiece();
    if (_currentScore != lastFilledCount || !piece || PlaceOfHeld(_pieces)) continue;
    if (piece->state == ItemDrag::kTaken) continue;  // it is jumping in
    if (_currentScore > 0) {
      SayHint("fx_tx_thereissomethingleft");
      co_await handShowing->PointAt(piece->DefaultPosition());
      continue;
    }
    SayHint(handShowingSound);
    Callback<bool> showPlace(piece->place, &SlicePlace::ShowGray);
    co_await handShowing->Drag(piece->DefaultPosition(), piece->place->Position(), showPlace);
  }
}

// ---- all pieces

void Puzzle_ShapePieces::PrepareElement() {
  ScaleElement(ScaleForScreen());
  for (Slicer::Ring& ring : RenderAndGetRings(ElementData::kShapePieces)) slicer->Cut({ring});
  DrawPieces();
}

void Puzzle_ShapePieces::Activate() {
  constexpr Vec2 spawnPosition{0, -2};
  slicer->FinishDrawing();
  Rect view = Camera::Main()->View();
  std::vector<Rect> taken = TakenBy(currentObject->Bounds());
  for (size_t i = 0; i < _pieces.size(); ++i) {
    Ref<SliceItemDrag> piece = _pieces[i];
    Vec2 slot = ElementPositioner::PositionElement(view, currentObject->Bounds(), _pieces.size(), i);
    piece->SetSlot(slot, taken, {scale, scale});
    piece->SetPosition(spawnPosition);
    piece->JumpToSlot(0.7f, 0.7f);
    piece->CallLater(0.75f + 0.1f * static_cast<float>(i), {piece, &SliceItemDrag::Rest});
  }
  StartRoutine(ShowGrayRenderQuad());
}

Routine Puzzle_ShapePieces::ShowGrayRenderQuad() {
  co_await Seconds(0.3f);
  ManagerSounds::PlayEffect("fx_cartoonblinkone");
  Ref<MeshRenderer> gray = slicer->GrayRendererQuad();
  gray->material = Assets::Find<Material>("puzzle_rubbed");  // paler than a place under its piece
  gray->SetActive(true);
  Tween::Jump(gray, gray->Position(), {.power = 2, .duration = 0.7f});
  Tween::Scale(gray, 1.0f, 0.7f).SetFrom(kEntranceScale);
  co_await StartTutorial();
}

// ---- the cut-out

void CutOutSliceSystem::PrepareElement() {
  float a = Screen::Aspect();
  ScaleElement(0.2258f * a + 0.1391f * a * a - 0.0579f * a * a * a + 0.2985f);
  std::vector<Slicer::Ring> rings = RenderAndGetRings(ElementData::kCutOut);
  auto missing = static_cast<size_t>(Random::Range(1, static_cast<int>(rings.size())));
  slicer->Cut({rings[0], rings[missing]});
  for (size_t i = 1; i < rings.size(); ++i) slicer->Cut({rings[i]});
  _activeItemPlace = slicer->Places().at(missing);
  _aCandidateHasLanded = false;
  for (auto& place : slicer->Places()) place->Outline()->SetEnabled(place == _activeItemPlace);
  DrawPieces();
  const Pattern pattern = currentObject->Cuts().arrayPatterns.at(ElementData::kCutOut);
  _candidateScale = pattern.scaleFactor * scale;
  for (size_t i = 0; i < _pieces.size(); ++i) {
    _pieces[i]->called = pattern.arrayShapes.at(i).called;
    _pieces[i]->onDropped.Add(this, &CutOutSliceSystem::SendOthersAway);
  }
}

// While the right one jumps in.
void CutOutSliceSystem::SendOthersAway(SlicePiece::Drop drop) {
  if (drop != SlicePiece::Drop::Taken) return;
  for (size_t i = 1; i < _pieces.size(); ++i) {  // the first is the picture
    if (_pieces[i] == NextPiece()) continue;
    _pieces[i]->SetState(ItemDrag::kHidden);
    PopAway(_pieces[i]);
  }
}

// No scenery is seen through the hole.
static void LayPaperBehind(const MeshRenderer& hole) {
  const Ref<MeshRenderer> paper = SceneObject::Create("Paper", hole.transform)->Add<MeshRenderer>();
  paper->mesh = hole.mesh;
  paper->color = Color::White;
  paper->layer = hole.layer;
  paper->order = hole.order - 1;
}

void CutOutSliceSystem::Activate() {
  slicer->FinishDrawing();
  Ref<SliceItemDrag> picture = _pieces.at(0);                     // never ready to be dragged
  picture->Get<MeshRenderer>()->order = Slicer::kPlaceOrder + 1;  // its line shows around the hole
  picture->SetActive(true);
  _activeItemPlace->transform->SetParent(picture->transform);
  LayPaperBehind(*_activeItemPlace->Picture());
  Tween::Jump(picture, picture->Position(), {.power = 2, .duration = 0.7f});
  Tween::Scale(picture, 1.0f, 0.7f).SetFrom(kEntranceScale);
  StartRoutine(DealCandidates());
  StartRoutine([this]() -> Routine {
    co_await Seconds(0.3f);
    co_await StartTutorial();
  });
}

Routine CutOutSliceSystem::DealCandidates() {
  constexpr float kFall = 0.15f;
  Rect view = Camera::Main()->View();
  std::vector<Rect> taken = TakenBy(currentObject->Bounds());
  for (size_t i = 1; i < _pieces.size(); ++i) {
    co_await Seconds(0.45f);
    if (Ref<SliceItemDrag> right = NextPiece(); !right || right->state == ItemDrag::kTaken) co_return;
    Ref<SliceItemDrag> piece = _pieces[i];
    Vec2 slot = ElementPositionerCutOut::PositionElement(view, currentObject->Bounds(), _pieces.size(), i);
    piece->SetSlot(slot, taken, _candidateScale);
    piece->SetPosition(Vec2{piece->DefaultPosition().x, view.Max().y + 2});
    piece->SetState(ItemDrag::kReady);  // it can be caught in flight, and then never lands
    piece->JumpToSlot(kFall, 0.4f).OnComplete(piece.Get(), [piece] {
      ManagerSounds::PlayEffect("fx_cartoonjump1");
      piece->Rest();
    });
    CallLater(kFall, [this] { _aCandidateHasLanded = true; });
  }
}

// The hole shows faintly what belongs in it, unless it is grey under its piece or the hand.
void CutOutSliceSystem::OnLateUpdate() {
  if (!_aCandidateHasLanded || !_activeItemPlace || _activeItemPlace->IsFilled()) return;
  Ref<MeshRenderer> hole = _activeItemPlace->Picture();
  hole->SetEnabled(true);
  hole->SetAlpha(hole->material ? 1 : 0.45f);
}

// ---- a piece

// The place nearest to the slot that is on the screen and free; on a full screen the one that covers least.
static Vec2 FreePlaceNear(Vec2 slot, Vec2 size, const std::vector<Rect>& taken) {
  constexpr float edge = 0.2f, bob = 0.3f, gap = 0.8f, step = 0.3f, farOff = 100;
  const Vec2 reach = Camera::Main()->View().Size() / 2 - size / 2 - Vec2{edge, edge};
  Vec2 best;
  float least = INFINITY;
  auto look = [&](Vec2 place) {
    float cost = Distance(place, slot);
    for (const Rect& other : taken) {
      const Vec2 covered = Rect::Around(place, size + Vec2{gap, gap}).Intersection(other).Size();
      cost += farOff * covered.x * covered.y;
    }
    if (cost < least) best = place, least = cost;
  };
  look({std::clamp(slot.x, -reach.x, reach.x), std::clamp(slot.y, bob - reach.y, reach.y)});
  for (float x = -reach.x; x <= reach.x; x += step)
    for (float y = bob - reach.y; y <= reach.y; y += step) look({x, y});
  return best;
}

// However small it is, it has room for a finger.
void SliceItemDrag::SetSlot(Vec2 slot, std::vector<Rect>& taken, Vec2 scale) {
  constexpr float leastSide = 2.2f;
  const Vec2 size = place->Picture()->LocalBounds().Size();
  colliderProduct->SetEnabled(false);
  Ref<BoxCollider> box = object->Add<BoxCollider>();
  box->size = {std::max(size.x, leastSide / scale.x), std::max(size.y, leastSide / scale.y)};
  colliderProduct = box;
  defaultScale = scale.x;
  _restingScale = {scale.x, scale.y, 1};
  SetDefaultPosition(FreePlaceNear(slot, box->size * scale, taken));
  taken.push_back(Rect::Around(DefaultPosition(), box->size * scale));
}

Tween SliceItemDrag::JumpToSlot(float seconds, float secondsToGrow) {
  SetActive(true);
  Tween::Scale(this, _restingScale, secondsToGrow).SetFrom(kEntranceScale);
  return Tween::Jump(this, _defaultPosition, {.power = 2, .duration = seconds});
}

void SliceItemDrag::Rest() {
  SetState(kReady);
  DOYoYoMoveY(this, 0.8f, Ease::InOutSine);
}

void SliceItemDrag::TouchDown() {
  SlicePiece::TouchDown();
  if (!called.empty()) ManagerSounds::PlayEffect(called);
}

// In the hand it is larger, and may reach the picture from its slot: who only taps it hasn't put it there.
bool SliceItemDrag::LiesOn(const SlicePlace& other) const {
  constexpr float tapped = 0.8f;
  return Distance(Position(), DefaultPosition()) > tapped && SlicePiece::LiesOn(other);
}

// Red for a blink; then it can be caught again while it is still on its way home.
void SliceItemDrag::ShakeAndBack() {
  Tween::KillTarget(this);
  ManagerSounds::PlayEffect("fx_wrong7");
  Refuse(this);
  Sequence().AppendInterval(0.1f).SetTarget(this).OnEndedOrKilled(Blush({Picture()})).OnComplete(this, [this] {
    Tween::Scale(this, _restingScale, 0.1f);
    JumpHome(0.3f).OnComplete(this, [this] { ArrivedHome(); });
    SetState(kReady);
  });
}

void SliceItemDrag::ToBack(bool anim) {
  Tween::KillTarget(this);
  Tween::Scale(this, _restingScale, 0.3f);
  SlicePiece::ToBack(anim);
}

void SliceItemDrag::ArrivedHome() {
  Picture()->order = kRestOrder;
  Rest();
}

}  // namespace lumo::Puzzles
