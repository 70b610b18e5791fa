#pragma once

#include "toolkit/minigame/item_drag.h"

// What pieces and offered items do alike.

namespace lumo::Puzzles {

inline Tween DOYoYoMoveY(const Mover& thing, float seconds, Ease ease) {
  return Tween::MoveY(thing, -0.3f, seconds).SetRelative().SetEase(ease).SetLoops(-1, LoopType::Yoyo);
}

template <class Thing>
std::optional<Vec2> PlaceOfHeld(const std::vector<Ref<Thing>>& things) {
  for (auto& thing : things)
    if (thing->state == ItemDrag::kDragged) return thing->Position();
  return {};
}

}  // namespace lumo::Puzzles
