#pragma once

#include "engine/puppet/puppet.h"
#include "framework/ui/audio/manager_sounds.h"
#include "toolkit/effects/effects.h"
#include "toolkit/effects/floating_item.h"
#include "toolkit/minigame/taps.h"
#include "toolkit/story/story_game.h"

// What the scripted care games and the tap games share.

namespace lumo::Care {

void After(const Ref<Component>& owner, float seconds, std::function<void()> action);  // unless the game is left

// Swells a little under a dragged item.
class CarePlace : public ItemPlaceBase {
  FIELDS(ItemPlaceBase, _hoverSound, _hoverScale)
  enum State { kClosed = 0, kOpen = 1, kBusy = 2 };
  void Touching() override;

 protected:
  std::string _hoverSound = "fx_pop1";
  float _hoverScale = 1.1f;
};

}  // namespace lumo::Care
