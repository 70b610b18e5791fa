#include "educational/shapes/fractions/fill_the_fraction.h"

#include <ranges>

#include "educational/framework/items/motions.h"

namespace lumo::Educational::Shapes::Fractions {

REGISTER_TYPE(FractionPart)
REGISTER_TYPE(DraggableShape)
REGISTER_TYPE(Item_Shape)
REGISTER_TYPE(Game_DragAndFill)

static constexpr float kWaitingScale = 0.75f, kPieceMoveTime = 0.5f;

// ---- the rules

void Game_DragAndFill::Activate(const StartData&) {
  ListenToTheGuide();
  Tween::Scale(_board, 1, _tweaker.SGBoardAnimationDuration);
  StartRoutine(RoundStartSequence());
}

Routine Game_DragAndFill::RoundStartSequence() {
  onProgressUpdate(_roundsPlayed + 1, RoundsToPlay());
  _offeredCount = 0;
  co_await ShowShapes(_roundDataList.at(static_cast<size_t>(_roundsPlayed)));
  co_await Seconds(_tweaker.SGDelayBeforeDraggable);
  for (auto& place : _dragabbleTransformsList | std::views::take(std::ssize(_shapes))) {
    ShowAdditionalShape(place->Position());
    Sounds::Play(_tweaker.SGDraggableScaleAnimationSound);
    co_await Seconds(_tweaker.SGShapedAnimationDelay);
  }
  SetRoundOpen(true);
  if (_roundsPlayed == 0) PlayQuestionAudio();
}

Routine Game_DragAndFill::ShowShapes(RoundData round) {
  Utils::Shuffle(_colorDataList);
  size_t count = round.ItemShapeList.size();
  for (size_t i = 0; i < count; ++i) {
    Ref<Item_Shape> shape = _shapes.emplace_back(Copy(_shapeTemplate, transform));
    float fromMiddle = static_cast<float>(i) - static_cast<float>(count - 1) / 2;
    shape->SetPosition(_board->Position() + Vec3(fromMiddle * _rowWidth / static_cast<float>(count), 0));
    shape->SetData(round.ItemShapeList[i], round.CutCount, _colorDataList.at(i < count / 2 ? 0 : 1));
    shape->Draggable->Interactable->onDragStart.Add(this, &Game_DragAndFill::OnDragStart);
    shape->Draggable->Interactable->onDragEnd.Add(this, &Game_DragAndFill::OnDragEnd);
    co_await Seconds(_tweaker.SGStartDelay);
    Sounds::Play(_tweaker.SGCardAnimationSound);
    CallLater(_tweaker.SGShapedAnimationDelay, [this, shape] {
      Sounds::Play(_tweaker.SGCardAnimationSound);
      Tween::Scale(shape->_content, 1, _tweaker.SGShapeAnimationDuration);
    });
  }
}

void Game_DragAndFill::ShowAdditionalShape(Vec3 place) {
  if (_offeredCount < _shapes.size())
    _shapes[_offeredCount++]->Draggable->Offer(place, _tweaker.SGShapeAnimationDuration);
}

void Game_DragAndFill::OnDragStart(Ref<ItemInteractable> piece) {
  ResetHelper();
  ++_draggingCount;
  Sounds::Loop(_tweaker.DraggingSound);
  Tween::Scale(piece, 1, 0.2f);
}

void Game_DragAndFill::OnDragEnd(Ref<ItemInteractable> piece) {
  if (--_draggingCount <= 0) Sounds::Stop(_tweaker.DraggingSound);
  Ref<Item_Shape> shape = piece->GetInParents<Item_Shape>();
  if (IsPieceAtCorrectTarget(*shape)) return Accept(shape);

  shape->SetWrong();
  shape->Draggable->MoveToStartingLocation();
  Mistake();
}

bool Game_DragAndFill::IsPieceAtCorrectTarget(const Item_Shape& shape) const {
  return (shape.Draggable->Position() - shape.CorrectLocation()).Length() <= _tweaker.DragCollisionDistance;
}

void Game_DragAndFill::Accept(const Ref<Item_Shape>& shape) {
  Sounds::Play(Sounds::Success());
  Sounds::Play("fx_tx_one_part_of_" + std::to_string(_roundDataList.at(static_cast<size_t>(_roundsPlayed)).CutCount));
  ForceStopHelper();
  shape->MoveToCorrectlocation();
  _sweets->Add();
  ShowAdditionalShape(shape->Draggable->StartingPosition);
  if (std::ranges::all_of(_shapes, [](auto& each) { return each->IsWhole; })) StartRoutine(RoundFinishSequence());
}

Routine Game_DragAndFill::RoundFinishSequence() {
  const FractionsDragAndFillTD& td = _tweaker;
  onCorrectAction();
  SetRoundOpen(false);
  const RoundData& round = _roundDataList.at(static_cast<size_t>(_roundsPlayed));
  bool isLast = ++_roundsPlayed >= RoundsToPlay();
  Sounds::Play(td.RFSuccessSound);
  CallLater(kPieceMoveTime, {this, &Game_DragAndFill::ShowWhatMakesAWhole});
  co_await Seconds(td.RFDelayAfterSuccessSound);
  Sounds::Play(isLast ? "fx_tx_lumo_well_done" : Sounds::Praise());
  if (!isLast) Sounds::Play(td.RFSuccessSound);
  co_await Sounds::Say("fx_tx_all_parts_of_" + std::to_string(round.CutCount));
  for (auto& shape : _shapes) {
    Sounds::Play("fx_page15");
    Tween::Scale(shape, 0.0f, 0.35f);
    Sounds::Play(td.SGCardAnimationSound);
    co_await Seconds(td.RFCardFinishAnimationDelay);
  }
  co_await Seconds(td.RFDelayAfterCardFinishAnimations);
  for (auto& shape : std::exchange(_shapes, {})) Destroy(shape->object);
  if (!isLast) {
    StartRoutine(RoundStartSequence());
    co_return;
  }
  Tween::Scale(_board, 0.0f, td.SGBoardAnimationDuration);
  Sounds::Play(td.SGCardAnimationSound);
  onCelebrate();
  co_await Seconds(td.RFDelayAfterCelebrate);
  onComplete();
}

void Game_DragAndFill::ShowWhatMakesAWhole() {
  for (auto& shape : _shapes) shape->ShowParts();
}

std::optional<Move> Game_DragAndFill::NextMove() const {
  auto open = std::ranges::find_if(_shapes, [](auto& shape) { return !shape->IsWhole; });  // they are offered in turn
  if (open == _shapes.end()) return {};
  const Item_Shape& shape = **open;
  return Move{.from = shape.Draggable->StartingPosition, .to = shape.CorrectLocation(), .glow = shape._helperGlow};
}

// ---- a shape

void Item_Shape::SetData(const ItemShapeData& data, int count, const ColorData& colorData) {
  int missing = Random::Range(0, count);
  for (int i = 0; i < count; ++i) {
    float degrees = 360.0f * static_cast<float>(i) / static_cast<float>(count);
    float radians = degrees * kDegToRad;
    Ref<FractionPart> part = Copy(_partTemplate, _content);
    part->transform->SetLocalPosition(Vec2{-std::sin(radians), std::cos(radians)} * data.Distance);
    part->Show(data, colorData, degrees);
    if (i != missing) continue;
    _fill = part;
    _fill->DraggableImage->color = _gapColor;
    _fill->ToppingImage->SetActive(false);
    Draggable->Show(data, colorData, degrees);
  }
}

void Item_Shape::SetWrong() { TwitchTwice(_content, {}); }

void Item_Shape::MoveToCorrectlocation() {
  IsWhole = true;
  Draggable->Interactable->SetDragEnabled(false);
  Tween::MoveLocal(Draggable, _fill->transform->LocalPosition(), kPieceMoveTime).OnComplete(this, [this] {
    _fill->DraggableImage->color = Draggable->DraggableImage->color;
    _fill->ToppingImage->SetActive(true);
    Draggable->SetActive(false);
  });
}

void Item_Shape::ShowParts() {
  constexpr float kApart = 1.3f, kTime = 0.3f;
  for (auto& part : _content->GetAllInChildren<FractionPart>())
    Tween::MoveLocal(part, part->transform->LocalPosition() * kApart, kTime).SetLoops(2, LoopType::Yoyo);
}

// ---- its parts

void FractionPart::Show(const ItemShapeData& data, const ColorData& colors, float degrees) {
  DraggableImage->sprite = data.Draggable;
  DraggableImage->color = colors.ShapeColor;
  DraggableStrokeImage->sprite = data.DraggableStroke;
  ToppingImage->sprite = data.Topping;
  DraggableStrokeImage->color = colors.StrokeColor;
  transform->SetLocalAngles({0, 0, degrees});
}

void DraggableShape::Offer(Vec3 place, float duration) {
  SetPosition(StartingPosition = place);
  SetActive(true);
  Tween::Scale(this, kWaitingScale, duration);
}

void DraggableShape::MoveToStartingLocation() {
  Interactable->SetDragEnabled(false);
  Tween::KillTarget(transform);
  SortingBehaviour->SetReturningSort();
  Tween::Scale(this, kWaitingScale, 0.25f);
  Tween::Move(this, StartingPosition, kPieceMoveTime).OnComplete(this, [this] {
    Interactable->SetDragEnabled(true);
    SortingBehaviour->SetDefaultSort();
  });
}

}  // namespace lumo::Educational::Shapes::Fractions
