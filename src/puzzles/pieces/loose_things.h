#pragma once

#include "toolkit/minigame/item_drag.h"

// What pieces and offered items do alike.

namespace lumo::Puzzles {

// Where two lie over each other, a finger takes only one.
inline bool HasNewFingerTakenAnother(const ItemDrag& than) {
  for (const Touch& touch : Input::Touches()) {
    const Vec2 finger(Camera::Main()->ScreenToWorld(touch.position));
    if (touch.phase != TouchPhase::Began || !than.colliderProduct->Contains(finger)) continue;
    for (auto& hit : Query::AllAt(finger))
      if (auto thing = hit->Get<ItemDrag>(); thing && thing->state == ItemDrag::kDragged) return true;
  }
  return false;
}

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
