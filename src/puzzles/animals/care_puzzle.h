#pragma once

#include "puzzles/animals/care_items.h"
#include "puzzles/scene/puzzle_base.h"
#include "toolkit/minigame/child_helper.h"

namespace lumo::Puzzles {

// What bathing and feeding share: three things pop up beside the animal, and the right one is to be dragged onto it.
class CarePuzzle : public PuzzleBase {
  FIELDS(PuzzleBase, _array_IDP_draggable, _IPS_confettiParticle, _hintHand)
  using Thing = Ref<ItemDraggable_Puzzle>;
  std::vector<Thing> _array_IDP_draggable;

  void Init() override;
  void StartPuzzle(const Ref<ItemObject>& itemObject, bool isFirstPuzzle) override;
  void Show() override;
  void Hide() override;
  void Clear() override;
  Thing Wanted() const { return _wanted; }  // none while nothing is asked for

 protected:
  virtual Routine Play() = 0;
  virtual void ShowHint();
  Routine BringIn(std::vector<PuzzleContent> contents);
  Routine AwaitDrop(std::string wantedID);  // afterwards the thing is `_given`
  Routine PlayActionAfterSequence();

  Thing _given;
  bool _firstDelay = false;  // the run's greeting is still being spoken

 private:
  void Judge(Thing thing);

  Ref<ItemParticleSystem> _IPS_confettiParticle;
  Ref<ChildHelper> _hintHand;
  Thing _wanted;
};

}  // namespace lumo::Puzzles
