#pragma once

#include "puzzles/items/item_object.h"

namespace lumo::Puzzles {

// A kind of round. Hide and Clear are harmless at any moment, and more than once.
class PuzzleBase : public Component {
  FIELDS(Component, puzzleID, useSliceExtraItem)
  std::string puzzleID;            // for analytics
  bool useSliceExtraItem = false;  // its rounds start hidden behind the bush
  Ref<ItemObject> currentObject;
  Event<> OnMistakeMade;
  Callback<int, bool> CallBack_PuzzleDone;  // once a round; the flag: say the item's name

  virtual void Init() {}                                                         // once
  virtual void StartPuzzle(const Ref<ItemObject>& obj, bool isFirstPuzzle) = 0;  // before the item rides in
  virtual void Show() = 0;                                                       // it has arrived
  virtual void Hide() = 0;                                                       // solved, or left
  virtual void Clear() {}                                                        // after the next transition
};

}  // namespace lumo::Puzzles
