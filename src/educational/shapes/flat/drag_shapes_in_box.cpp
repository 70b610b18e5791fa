#include "educational/shapes/flat/drag_shapes_in_box.h"

#include "educational/framework/symbol_start_data.h"
#include "framework/ui/text/localized_text.h"

namespace lumo::Educational::Shapes::Flat {

REGISTER_TYPE(Game_DragShapesInBox)

static bool IsNear(const Letters::ItemCandy& shape, const Letters::ItemObjectsJar& box) {
  constexpr float kReach = 4;
  return (shape.Position() - box.Position()).Length() < kReach;
}

// Who lives in the box plays that state of its animation: "wait", "eat" or "full".
static void Animate(const Ref<Letters::ItemObjectsJar>& box, const std::string& state) {
  if (auto resident = box->GetInChildren<Animator>()) resident->Play(state);
}

std::vector<std::string> ShapeBoxDataHelper::GetRandomShapesList() {
  std::vector<std::string> kinds = _reservedList;
  if (kinds.empty()) {
    for (auto [now, later] : {std::pair{"square", "rectangle"}, {"pentagon", "hexagon"}}) {
      if (Utils::GetRandomBoolean()) std::swap(now, later);
      kinds.push_back(now);
      _reservedList.push_back(later);
    }
  }
  kinds.push_back(Utils::GetRandomBoolean() ? "triangle" : "circle");
  Utils::Shuffle(kinds);
  return kinds;
}

const ShapePropertiesData* ShapeBoxDataHelper::GetShape(const std::string& shapeID) const {
  auto found = std::ranges::find(_availableShapeList, shapeID, &ShapePropertiesData::CardID);
  return found == _availableShapeList.end() ? nullptr : &*found;
}

std::vector<int> DrawBoxCounts(size_t boxes, int shapes) {
  std::vector<int> counts{2};
  while (counts.size() < boxes) {
    shapes -= counts.back();
    counts.push_back(counts.size() + 1 == boxes ? shapes : Random::Range(counts.back(), counts.back() + 2));
  }
  return counts;
}

void Game_DragShapesInBox::Activate(const StartData& startData) {
  auto& data = StartDataAs<ShapeGamesIDStartedData>(startData);
  ListenToTheGuide();
  _roundsToPlay = data.roundsToPlay;
  _arrayRequiredShapes = data.RequiredShapesList;
  for (auto& shape : _draggableShapesList) {
    shape->Init();
    shape->onDragStart.Set(this, &Game_DragShapesInBox::OnDragStart);
    shape->onDrag.Set(this, &Game_DragShapesInBox::OnDrag);
    shape->onDragEnd.Set(this, &Game_DragShapesInBox::OnDragEnd);
  }
  StartRoutine(StartGame());
}

void Game_DragShapesInBox::GenerateRandomShapes() {
  if (_is2D) _arrayRequiredShapes = _shapeBoxDataHelper.GetRandomShapesList();
  std::vector<int> counts = DrawBoxCounts(_shapeBoxesList.size(), static_cast<int>(_draggableShapesList.size()));
  std::vector<std::string> ids;
  for (size_t i = 0; i < counts.size(); ++i) {
    const std::string& kind = _arrayRequiredShapes.at(i);
    const Box& box = _shapeBoxesList[i];
    box->SetData(KindOf(kind), counts[i]);
    Animate(box, "wait");
    const ShapePropertiesData* sign = _is2D ? _shapeBoxDataHelper.GetShape(kind) : nullptr;
    box->SetData(sign ? *sign : Colourless(*_shapeObjectHelper->GetShape(kind)));
    box->_symbolText->Get<LocalizedText>()->SetKey(TextKeyOf(box->ObjID));
    for (int n = 0; n < counts[i]; ++n) ids.push_back(_shapeObjectHelper->GetVariatedShape(kind));
  }
  Utils::Shuffle(ids);
  for (size_t i = 0; i < ids.size(); ++i)
    _draggableShapesList.at(i)->SetData(Painted(*_shapeObjectHelper->GetShape(ids[i]), RandomToyColor(), Color::White));
  _draggableShapeActiveList = _draggableShapesList;
}

Routine Game_DragShapesInBox::StartGame() {
  const DragShapesInBoxTD& td = _tweaker;
  GenerateRandomShapes();
  if (_roundsToPlay != 1) ReportProgress();
  PlayAtVolume(td.ShapesSpawnSound, 1, 0.4f);
  for (auto& shape : _draggableShapesList) {
    shape->PlayScaleUpAnimation(td.ShapeScaleTime);
    co_await Seconds(td.DelayAfterPreviousShapeScale);
  }
  for (auto& box : _shapeBoxesList) {
    box->PlayJumpInAnimation();
    Sounds::Play(td.ShapeBoxSpawnSound);
    co_await Seconds(td.DelayAfterPreviousShapeBox);
  }
  Sounds::Play(gameIntroductionAudio());
  co_await Seconds(1);
  for (auto& shape : _draggableShapesList) shape->SC_ItemInteractable->SetDragEnabled(true);
  SetRoundOpen(true);
}

void Game_DragShapesInBox::OnDragStart(Shape) {
  ResetHelper();
  Sounds::Loop(_tweaker.ShapeDraggingSound);
}

// Two hands may hold a shape over each.
void Game_DragShapesInBox::OnDrag(Shape) {
  for (auto& box : _shapeBoxesList) {
    bool isNear = std::ranges::any_of(_draggableShapeActiveList,
                                      [&](auto& shape) { return shape->GetIsDragging() && IsNear(*shape, *box); });
    box->SetEnlarged(isNear, isNear ? _tweaker.BoxScaleUpTime : _tweaker.BoxScaleDownTime);
  }
}

void Game_DragShapesInBox::OnDragEnd(Shape shape) {
  if (!IsAnyHeld()) Sounds::Stop(_tweaker.ShapeDraggingSound);
  std::vector<Box> near;
  for (auto& box : _shapeBoxesList) {
    box->SetEnlarged(false);
    if (IsNear(*shape, *box)) near.push_back(box);
  }
  if (Utils::Contains(near, BoxOf(shape))) return PutIn(shape, BoxOf(shape));
  for (auto& box : near) box->ShakeJar();
  if (!near.empty()) Mistake();
  shape->GoHome();
}

void Game_DragShapesInBox::PutIn(const Shape& shape, const Box& box) {
  ResetHelper();
  ForgetMistakes();
  Sounds::Play(_tweaker.CorrectlyDraggedShapeSound);
  std::erase(_draggableShapeActiveList, shape);
  shape->SC_ItemInteractableSortingBehaviour->SetStrokeActive(false);
  shape->JumpInto(box->TakeSlot(), _tweaker.ShapeJumpHeight, _tweaker.ShapeJumpDuration);
  if (!IsAnyHeld()) Sounds::Play(SpokenName(box->ObjID));
  CallLater(_tweaker.ShapeJumpDuration, {this, [box, isFull = box->IsFull()] {
                                           Animate(box, isFull ? "full" : "eat");
                                           box->Gulp();
                                           if (isFull)
                                             Tween::Jump(box, box->Position(),
                                                         {.power = 0.8f, .jumps = 2, .duration = 0.7f});
                                         }});
  if (!box->IsFull()) return;
  box->_correctParticles->Play();
  PlayAtVolume(_tweaker.FullBoxClip, 0.4f, 0, 0.3f);
  if (_draggableShapeActiveList.empty()) StartRoutine(GameFinishedSequence(box));
}

Routine Game_DragShapesInBox::GameFinishedSequence(Box filledLast) {
  const DragShapesInBoxTD& td = _tweaker;
  SetRoundOpen(false);
  ++_roundsPlayed;
  if (!RoundsRemain()) onCelebrate();
  co_await Seconds(td.DelayAfterGameFinished);
  if (!RoundsRemain()) {
    Sounds::Play("fx_tx_lumo_well_done");
    Sounds::Play("fx_successhigh2");
    SC_WinParticles->Play();
    co_await Seconds(td.DelayAfterGameFinishSound);
  }
  std::vector<Box> leaving = _shapeBoxesList;
  if (RoundsRemain()) {  // it still swallows; at the party each leaves as its other one comes
    std::erase(leaving, filledLast);
    leaving.push_back(filledLast);
  }
  for (auto& box : leaving) {
    Tween::Scale(box, 0.0f, td.BoxHideTime).SetEase(td.BoxHideEase);
    Sounds::Play(td.BoxHideSound);
    co_await Seconds(td.DelayAfterBoxHide);
  }
  co_await Seconds(td.DelayAfterAllBoxesHide);
  if (!RoundsRemain()) {
    onComplete();
    co_return;
  }
  for (auto& shape : _draggableShapesList) shape->ResetCandy();
  StartRoutine(StartGame());
}

// A tapped box says what it takes.
void Game_DragShapesInBox::ProcessClick(Vec2 point) {
  Box box = ItemAt<Letters::ItemObjectsJar>(point);
  if (box && !Sounds::IsPlaying(_tappedName)) Sounds::Play(_tappedName = SpokenName(box->ObjID));
}

void Game_DragShapesInBox::PlayQuestionAudio() {
  if (!Sounds::IsPlaying(_tappedName)) ClassicGame::PlayQuestionAudio();
}

std::optional<Move> Game_DragShapesInBox::NextMove() const {
  Shape shape = Random::Element(_draggableShapeActiveList);
  return Move{.from = shape->Home(), .to = BoxOf(shape)->Position(), .ease = Ease::InOutExpo};
}

Game_DragShapesInBox::Box Game_DragShapesInBox::BoxOf(const Shape& shape) const {
  return *std::ranges::find_if(_shapeBoxesList, [&](auto& box) { return box->ObjID == KindOf(shape->ObjID); });
}

bool Game_DragShapesInBox::IsAnyHeld() const {
  return std::ranges::any_of(_draggableShapeActiveList, [](auto& shape) { return shape->GetIsDragging(); });
}

}  // namespace lumo::Educational::Shapes::Flat
