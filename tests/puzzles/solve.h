#pragma once

#include "play/child.h"
#include "puzzles/colouring/color_fill.h"
#include "puzzles/colouring/rub_clear.h"
#include "puzzles/pieces/cut_rounds.h"
#include "puzzles/pieces/drag_element.h"

namespace lumo::Puzzles {

// Along the highest row of the item that has something left to rub.
inline void RubARow(Child& child, const Puzzle_ClearFullGray& kind) {
  Rect bounds = kind.currentObject->Bounds();
  for (float y = std::floor(bounds.Max().y) + 0.5f; y > bounds.y - 1; --y)
    for (float x = std::floor(bounds.x) + 0.5f; x < bounds.Max().x + 1; ++x)
      if (!kind.Coverage().IsRubbed({x, y}) && kind.currentObject->OverlapPoint({x, y}))
        return child.Drag(Vec2{bounds.x - 0.5f, y}, Vec2{bounds.Max().x + 0.5f, y}, 0.15f);
}

// It bobs in its slot: a child could catch it in flight too, but not before it is on the screen.
inline bool IsWaiting(const ItemDrag& thing) {
  return thing.state == ItemDrag::kReady && Distance(Vec2(thing.Position()), Vec2(thing.DefaultPosition())) < 0.4f;
}

// One right move in a round of the template PuzzleKinds; none in any other, or before it is shown.
inline void MakeAMove(Child& child, const Ref<PuzzleBase>& kind) {
  auto* round = dynamic_cast<PictureRound*>(kind.Get());
  if (!round || !round->IsPlaying()) return;
  if (auto* rub = dynamic_cast<Puzzle_ClearFullGray*>(round)) return RubARow(child, *rub);
  if (auto* fill = dynamic_cast<FillRound*>(round)) return child.Tap(fill->FirstUnfilled()->renderer);
  if (auto* cut = dynamic_cast<CutRound*>(round)) {
    Ref<SliceItemDrag> piece = cut->NextPiece();
    if (IsWaiting(*piece)) child.Drag(Vec2(piece->Position()), piece->startPosition, 0.15f);
  } else if (auto* silhouette = dynamic_cast<Puzzle_DragElement*>(round)) {
    for (auto& offered : silhouette->Offered())
      if (IsWaiting(*offered) && offered->itemObject->Name() == kind->currentObject->Name())
        return child.Drag(offered, kind->currentObject->center, 0.15f);
  }
}

}  // namespace lumo::Puzzles
