#pragma once

#include "engine/puppet/puppet.h"
#include "framework/ui/audio/manager_sounds.h"
#include "toolkit/effects/effects.h"
#include "toolkit/effects/floating_item.h"
#include "toolkit/minigame/mini_game_base.h"
#include "toolkit/minigame/progress_indicator.h"
#include "toolkit/minigame/taps.h"
#include "toolkit/minigame/text_title_animator.h"

// What the scripted care games and the tap games share.

namespace lumo::Care {

Routine ScriptPause(float seconds);  // the game takes its time, not the child: the hint hand waits anew after it
void After(const Ref<Component>& owner, float seconds, std::function<void()> action);  // unless the game is left
void PopUp(const Ref<Transform>& thing, float seconds, Ease ease = Ease::OutQuad);     // shown, from nothing to scale 1

// Sparkles and swells in the hand, and hops home after a miss.
class CarriedItem : public ItemDrag {
  FIELDS(ItemDrag, _pickUpSound, _restOrder, _jumpAfterShake, _plainJump)
  void TouchDown() override;
  void CheckConditions() override;
  void ShakeAndBack() override;
  void ToBack(bool anim) override;

 protected:
  void LeaveHand();
  void HopHome(float seconds);
  void ArrivedHome() override;

  std::string _pickUpSound = "fx_take1";
  int _restOrder = 30;
  float _jumpAfterShake = 0.3f, _plainJump = 0.5f;
};

// Swells a little under a dragged item.
class SwellingPlace : public ItemPlaceBase {
  FIELDS(ItemPlaceBase, _hoverSound, _hoverScale)
  enum State { kClosed = 0, kOpen = 1, kBusy = 2 };
  void Touching() override;

 protected:
  std::string _hoverSound = "fx_pop1";
  float _hoverScale = 1.1f;
};

}  // namespace lumo::Care
