#pragma once

#include "balloon/minigames/crack_eggs.h"
#include "play/child.h"

namespace lumo::BalloonAdventure {

// One right move in whichever little game is shown, or a moment's wait for it. False when none is shown.
inline bool MoveInLittleGame(Child& child) {
  if (!FindFirst<MinigameManager>()) return false;
  for (auto& egg : FindAll<CrackedEgg>())
    if (egg->buttonEnabled) return child.Tap(egg), true;
  for (auto& place : FindAll<ItemPlace>())
    for (auto& piece : FindAll<ItemDrag>())
      if (place->IsOpen() && piece->state == ItemDrag::kReady && piece->objectID == place->placeID)
        return child.Drag(piece->HelpPoint(), place->HelpPoint()), true;
  child.Idle(0.3f);
  return true;
}

}  // namespace lumo::BalloonAdventure
