#pragma once

#include "toolkit/minigame/round_game.h"

namespace lumo::DragPlace {

// A place that takes one product while it is open, and swells while one hangs over it.
class SwellingPlace : public ItemPlaceBase {
  FIELDS(ItemPlaceBase, TR_Content)
  Ref<Transform> TR_Content;
  bool canTake = false;  // shown and still empty

  void Touching() override;
  void TouchingOut(bool anim) override;

 protected:
  bool Accept(const Ref<ItemDrag>& product);  // false while it is closed

  float _swell = 1.18f;
  std::string _hoverSound = "fx_page17";
  bool _travels = false;  // then only its content swells, so that its own tweens go on

 private:
  Ref<Transform> Swollen() const { return _travels ? TR_Content : Ref<Transform>(transform); }
};

}  // namespace lumo::DragPlace
