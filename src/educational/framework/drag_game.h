#pragma once

#include "educational/framework/drag_items.h"

namespace lumo::Educational {

// Games in which items are dragged, one at a time, to the target with their id. A game's Activate calls SetData and
// then this one. It overrides the two sequences:
//
//   OnRoundStartSequenceStarted();     fill both lists; RefreshDraggables();
//                                      co_await EducationalDraggingGameBase::RoundStartSequence();
//   OnRoundFinishedSequenceStarted();  praise, take things out;
//                                      co_await EducationalDraggingGameBase::RoundFinishSequence();
//
// No mistakes are counted here, and no hand comes, unless a game's `_help` says so.
class EducationalDraggingGameBase : public EducationalGames_GameBase {
  FIELDS(EducationalGames_GameBase, _roundsToPlay, _draggableItemBasesList, _dragTargetItemsBasesList,
         _scaleDownOnCorrectMatch, _hasCustomQuestionAudio)
  std::vector<Ref<DraggableItemBase>> _draggableItemBasesList;  // those with an empty id need no place
  std::vector<Ref<DragTargetItemBase>> _dragTargetItemsBasesList;

  void Activate(const StartData& startData) override;
  std::optional<Move> NextMove() const override;

 protected:
  EducationalDraggingGameBase() { _help = {.idle = Help::Idle::Never, .hand = 0, .words = 0, .guideIsSad = false}; }

  void PlayQuestionAudio() override;
  void SetData(float dragDistance, Ref<AudioClip> dragSound, Ref<AudioClip> correctSound, Ref<AudioClip> wrongSound);
  void RefreshDraggables();
  void OnRoundStartSequenceStarted();
  void OnRoundFinishedSequenceStarted() { SetRoundOpen(false); }
  virtual Routine RoundStartSequence();   // opens the round
  virtual Routine RoundFinishSequence();  // goes on to the next one, or ends the game

  virtual void OnDragStart(Ref<DraggableItemBase> dragItem);
  virtual void OnDrag(Ref<DraggableItemBase> dragItem) { SetCorrectTargetHighlighted(dragItem); }
  virtual void OnDragEnd(Ref<DraggableItemBase> dragItem);
  virtual void SetCorrectTargetHighlighted(Ref<DraggableItemBase> dragItem);  // the nearest one, whatever its id
  virtual void RemoveAllHighlights();
  virtual void DragItemPlacedOnCorrectLocation(Ref<DraggableItemBase> dragItem) {}
  virtual void CheckWinCondition();

  Ref<DragTargetItemBase> GetNearestCollidingTarget(const Ref<DraggableItemBase>& dragItem) const;
  // With an exception, that one alone can be dragged.
  void SetAllDraggablesActive(bool value, const Ref<DraggableItemBase>& exception = nullptr);
  void EnableUnplacedDraggables();
  void SetRoundOpen(bool open) override;

  bool IsLastRound() const { return _roundsPlayed + 1 >= _roundsToPlay; }
  int _roundsToPlay = 0, _roundsPlayed = 0;
  bool _scaleDownOnCorrectMatch = true;
  bool _hasCustomQuestionAudio = false;  // in place of the introduction
  float _dragDistance = 2;
  Ref<AudioClip> _dragSound, _wrongSound, _dragOnCorrectSound;

 private:
  void LetPlacedOnesHop();
  void Place(const Ref<DraggableItemBase>& dragItem, const Ref<DragTargetItemBase>& target);
  void Refuse(const Ref<DraggableItemBase>& dragItem, const Ref<DragTargetItemBase>& target);
  Ref<DragTargetItemBase> TargetFor(const Ref<DraggableItemBase>& dragItem) const;
};

}  // namespace lumo::Educational
