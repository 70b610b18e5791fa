#include "educational/framework/drag_game.h"

#include "toolkit/effects/dancing.h"

namespace lumo::Educational {

static bool NeedsPlace(const Ref<DraggableItemBase>& item) {
  return !item->IsOnCorrectLocation && !item->ItemID.empty();
}

void EducationalDraggingGameBase::SetData(float dragDistance, Ref<AudioClip> dragSound, Ref<AudioClip> correctSound,
                                          Ref<AudioClip> wrongSound) {
  _dragDistance = dragDistance;
  _dragSound = std::move(dragSound);
  _dragOnCorrectSound = std::move(correctSound);
  _wrongSound = std::move(wrongSound);
}

void EducationalDraggingGameBase::Activate(const StartData&) {
  StartRoutine(RoundStartSequence());
  ListenToTheGuide();
}

void EducationalDraggingGameBase::RefreshDraggables() {
  for (auto& item : _draggableItemBasesList) {
    item->onDragStart.Set(this, &EducationalDraggingGameBase::OnDragStart);
    item->onDrag.Set(this, &EducationalDraggingGameBase::OnDrag);
    item->onDragEnd.Set(this, &EducationalDraggingGameBase::OnDragEnd);
  }
}

// ---- rounds

void EducationalDraggingGameBase::SetRoundOpen(bool open) {
  EducationalGames_GameBase::SetRoundOpen(open);
  std::erase(_draggableItemBasesList, nullptr);  // those of the last round may be destroyed
  for (auto& item : _draggableItemBasesList) item->IsRoundClosed = !open;
  SetAllDraggablesActive(open);
}

void EducationalDraggingGameBase::OnRoundStartSequenceStarted() {
  SetRoundOpen(false);
  onProgressUpdate(_roundsPlayed + 1, _roundsToPlay);
}

Routine EducationalDraggingGameBase::RoundStartSequence() {
  SetRoundOpen(true);
  if (_roundsPlayed == 0) PlayQuestionAudio();
  co_await NextFrame();
}

void EducationalDraggingGameBase::PlayQuestionAudio() {
  if (!_hasCustomQuestionAudio) EducationalGames_GameBase::PlayQuestionAudio();
}

void EducationalDraggingGameBase::CheckWinCondition() {
  if (std::ranges::any_of(_draggableItemBasesList, NeedsPlace)) return;
  SetRoundOpen(false);
  StartRoutine(RoundFinishSequence());
}

Routine EducationalDraggingGameBase::RoundFinishSequence() {
  constexpr float kTidiedUp = 0.7f;  // some games send away what was placed
  if (++_roundsPlayed >= _roundsToPlay) {
    CallLater(kTidiedUp, {this, &EducationalDraggingGameBase::LetPlacedOnesHop});
    onCelebrate();
    co_await Seconds(0.5f);
    onComplete();
    co_return;
  }
  StartRoutine(RoundStartSequence());
  onProgressUpdate(_roundsPlayed + 1, _roundsToPlay);
  co_await NextFrame();
}

void EducationalDraggingGameBase::LetPlacedOnesHop() {
  constexpr float kSmallest = 0.3f;
  for (auto& item : _draggableItemBasesList)
    if (item && item->IsOnCorrectLocation && item->transform->WorldScale().x >= kSmallest)
      KeepHopping(item->transform, 0.5f);
}

// ---- dragging

void EducationalDraggingGameBase::OnDragStart(Ref<DraggableItemBase> dragItem) {
  SetAllDraggablesActive(false, dragItem);
  ResetHelper();
  Sounds::Play(_dragSound);
  dragItem->ScaleUp();
}

void EducationalDraggingGameBase::OnDragEnd(Ref<DraggableItemBase> dragItem) {
  RemoveAllHighlights();
  dragItem->SetDragEnabled(false);
  Sounds::Stop(_dragSound);
  if (!_initialized) {
    dragItem->ScaleDown();
    return dragItem->GetBackToDefaultPosition();
  }
  Ref<DragTargetItemBase> target = GetNearestCollidingTarget(dragItem);
  if (target && target->ItemID == dragItem->ItemID) {
    Place(dragItem, target);
  } else {
    Refuse(dragItem, target);
  }
  CheckWinCondition();
}

void EducationalDraggingGameBase::Place(const Ref<DraggableItemBase>& dragItem, const Ref<DragTargetItemBase>& target) {
  if (_scaleDownOnCorrectMatch) dragItem->ScaleDown();
  dragItem->IsOnCorrectLocation = true;
  dragItem->SetCorrect();
  target->AddCorrectDraggable(dragItem);
  Sounds::Play(_dragOnCorrectSound);
  DragItemPlacedOnCorrectLocation(dragItem);
  dragItem->SetDragEnabled(false);
  EnableUnplacedDraggables();
}

void EducationalDraggingGameBase::Refuse(const Ref<DraggableItemBase>& dragItem,
                                         const Ref<DragTargetItemBase>& target) {
  dragItem->ScaleDown();
  dragItem->SetWrong();
  if (target) target->SetWrong();
  Sounds::Play(_wrongSound);
  dragItem->GetBackToDefaultPosition({this, &EducationalDraggingGameBase::EnableUnplacedDraggables});
}

void EducationalDraggingGameBase::EnableUnplacedDraggables() {
  if (!_initialized) return;
  for (auto& item : _draggableItemBasesList)
    if (!item->IsOnCorrectLocation) item->SetDragEnabled(true);
}

void EducationalDraggingGameBase::SetAllDraggablesActive(bool value, const Ref<DraggableItemBase>& exception) {
  for (auto& item : _draggableItemBasesList) item->SetDragEnabled(exception ? item == exception : value);
}

Ref<DragTargetItemBase> EducationalDraggingGameBase::GetNearestCollidingTarget(
    const Ref<DraggableItemBase>& dragItem) const {
  auto distance = [&](auto& target) { return (target->Position() - dragItem->Position()).Length(); };
  auto nearest = std::ranges::min_element(_dragTargetItemsBasesList, {}, distance);
  return nearest != _dragTargetItemsBasesList.end() && distance(*nearest) <= _dragDistance ? *nearest : nullptr;
}

void EducationalDraggingGameBase::SetCorrectTargetHighlighted(Ref<DraggableItemBase> dragItem) {
  Ref<DragTargetItemBase> nearest = GetNearestCollidingTarget(dragItem);
  if (!nearest) return RemoveAllHighlights();
  for (auto& target : _dragTargetItemsBasesList)
    if (target->IsHighlighted != (target == nearest)) target->SetHighlighted(target == nearest);
}

void EducationalDraggingGameBase::RemoveAllHighlights() {
  for (auto& target : _dragTargetItemsBasesList)
    if (target->IsHighlighted) target->SetHighlighted(false);
}

// ---- the hint

// An empty one before one that holds something.
Ref<DragTargetItemBase> EducationalDraggingGameBase::TargetFor(const Ref<DraggableItemBase>& dragItem) const {
  Ref<DragTargetItemBase> found;
  for (auto& target : _dragTargetItemsBasesList)
    if (target->ItemID == dragItem->ItemID && (!found || (found->IsDisabled && !target->IsDisabled))) found = target;
  return found;
}

std::optional<Move> EducationalDraggingGameBase::NextMove() const {
  for (auto& item : _draggableItemBasesList) {
    bool canGo = NeedsPlace(item) && item->object->IsActiveInHierarchy() && item->_itemInteractable->IsDragEnabled();
    Ref<DragTargetItemBase> target = canGo ? TargetFor(item) : nullptr;
    if (target) return Move{.from = item->Position(), .to = target->Position(), .glow = item->_helperGlow};
  }
  return {};
}

}  // namespace lumo::Educational
