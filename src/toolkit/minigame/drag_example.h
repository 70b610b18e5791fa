#pragma once

#include "framework/ui/item_particle_system.h"
#include "toolkit/minigame/item_drag.h"
#include "toolkit/minigame/item_place_base.h"

namespace lumo {

// An item and a place that show how the two talk with the game's referee; copy from them when you write your own.
class ItemDrag_Test : public ItemDrag {
  FIELDS(ItemDrag, Go_Shadow)
  Ref<SceneObject> Go_Shadow;

  void Init() override;
  void Activate(const Ref<Transform>& parent, Vec2 p);
  void TouchDown() override;
  void CheckConditions() override;
  void ShakeAndBack() override;
  void ToBack(bool anim) override;
  Vec2 HelpPoint() const override { return Position() + Vec2{0, 1.7f}; }

 protected:
  void ArrivedHome() override;
};

class ItemPlace_Test : public ItemPlaceBase {
  FIELDS(ItemPlaceBase, PS_Correct)
  Ref<ItemParticleSystem> PS_Correct;

  void Init() override;
  void Activate(Vec2 p);
  void Touching() override;
  void TouchingOut(bool anim) override;
  void Take(const Ref<ItemDrag>& product) override;
};

}  // namespace lumo
