#pragma once

#include "engine/puppet/puppet.h"
#include "toolkit/minigame/round_game.h"
#include "toolkit/minigame/taps.h"

// What the games share in which things are handed to somebody or loaded onto a vehicle.

namespace lumo::Story {

// Something to drag that stays with whoever takes it, until it is put away.
class Cargo : public Product {
  FIELDS(Product, Go_Shadow)
  Ref<SceneObject> Go_Shadow;  // shown while it stands at home
  Cargo() { _homeIsLocal = true; }

  void Init() override;
  void TouchDown() override;
  void ToBack(bool anim) override;
  // Becomes a child of the holder and jumps to a place within it.
  Tween JumpInto(const Ref<Transform>& holder, Vec3 place, float scale = 1, float seconds = 0.6f);

 protected:
  void ArrivedHome() override;
  void ShowShadow(bool isShown);
  Ref<Transform> _mainParent;
};

// Turns by as much as it has rolled.
class RollingWheel : public Component {
  FIELDS(Component, radius)
  float radius = 1;
  void OnLateUpdate() override;
};

// A vehicle with an open box, and a sign that shows what belongs in there next.
class LoadingVehicle : public ItemPlaceBase {
  FIELDS(ItemPlaceBase, TR_Box, TR_BoxMain, SR_Light, TR_CarShell, TR_PointBoxContentLeft, TR_PointBoxContentRight,
         TR_LogoContainer, SR_IconProduct, SC_Kanfeti, animatorDriver, loadScale)
  Ref<Transform> TR_Box;      // carries the load
  Ref<Transform> TR_BoxMain;  // swells, and the light shows, while something is held over it
  Ref<SpriteRenderer> SR_Light;
  Ref<Transform> TR_CarShell;
  Ref<Transform> TR_PointBoxContentLeft, TR_PointBoxContentRight;  // the load lands between them
  Ref<Transform> TR_LogoContainer;                                 // the sign
  Ref<SpriteRenderer> SR_IconProduct;
  Ref<ItemParticleSystem> SC_Kanfeti;
  Ref<Puppet> animatorDriver;
  float loadScale = 0.7f;

  void Touching() override;
  void TouchingOut(bool anim) override;
  Vec2 HelpPoint() const override;

 protected:
  static constexpr int kFirstLoadOrder = 9;
  struct Seat {
    Vec3 spot;  // in the box
    int order;
  };
  virtual Seat NextSeat();
  Tween Load(const Ref<ItemDrag>& item, float behindWallAfter);  // the jump into the box
  void Bob(float seconds);

  std::string _touchSound = "fx_page17";
  float _swell = 1.18f;
  int _indexZ = kFirstLoadOrder;

 private:
  void Highlight(bool on, float seconds);
};

}  // namespace lumo::Story
