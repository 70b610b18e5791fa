#pragma once

#include "engine/puppet/puppet.h"
#include "minigames/rocket/cargo.h"

namespace lumo::RocketAdventure {

// The bear who pulls the cart.
class ItemCharacter_RocketAdventurePart2 : public ItemDragable_RocketAdventurePart2 {
  FIELDS(ItemDragable_RocketAdventurePart2, puppet, _chatbox, UseJumpSfx)
  Ref<Puppet> puppet;
  bool UseJumpSfx = true;

  void Spawn();
  void WalkAnimation();
  void IdleAnimation();
  void MakeDragable() { SetState(kReady); }

 private:
  Routine Walk();

  Ref<Transform> _chatbox;
};

// The rocket's nose. The scene has it where it sits in the end.
class RocketHood_RocketAdventurePart2 : public ItemDragable_RocketAdventurePart2 {
  FIELDS(ItemDragable_RocketAdventurePart2, _stroke, _spawnParticles, _emplaceParticles)
  void Spawn(Vec2 pos);  // within its parent
  Vec3 PlacedPos() const { return _placedPosition; }
  Tween MoveInAir();  // to above its place
  void HideStroke() { _stroke->SetActive(false); }
  void PlayEmplaceFxs();

 private:
  Ref<SceneObject> _stroke;  // shows where it belongs
  Ref<ItemParticleSystem> _spawnParticles, _emplaceParticles;
  Vec3 _placedPosition;
};

class ItemStartButton_RocketAdventurePart2 : public Component {
  FIELDS(Component, _collider, _enabledForm, _numbers)
  Event<> clickCallback;  // once

  bool IsWaiting() const { return _collider->IsTouchable(); }
  Routine RunIntro();  // three, two, one, go
  void OnUpdate() override;

 private:
  Ref<Collider> _collider;
  Ref<SceneObject> _enabledForm;
  std::vector<Ref<Transform>> _numbers;
};

// Takes the bear and the cart, in any order, and then its hood; it tells when each has landed.
class ItemRocker_RocketAdventurePart2 : public ItemPlace_RocketAdventurePart2 {
  FIELDS(ItemPlace_RocketAdventurePart2, hood, _ship, _dummyBear, _shadow, _smokes, _targetPlanet, _takeParticles,
         _flyFire)
  Ref<RocketHood_RocketAdventurePart2> hood;

  void Spawn() { RollIn(transform, 20, 7.5f); }
  void Take(const Ref<ItemDrag>& product) override;
  bool NeedHood() const { return _landed == 2; }
  bool HoodIsPlaced() const { return _landed == 3; }
  void SpawnHood(Vec2 pos);
  Routine Fly(Callback<> onLiftOff);  // until it is on the planet

 private:
  Routine Load(Ref<ItemDragable_RocketAdventurePart2> cargo, Vec2 seat, float jumpPower, float scale,
               const char* sound);
  Routine Close();
  void Landed();

  Ref<Transform> _ship, _shadow, _targetPlanet, _flyFire;
  Ref<Puppet> _dummyBear;  // at the window
  Ref<ItemParticleSystem> _smokes, _takeParticles;
  Ref<ItemCharacter_RocketAdventurePart2> _character;
  Ref<ItemDragable_RocketAdventurePart2> _dragableCart;
  int _landed = 0;
};

}  // namespace lumo::RocketAdventure
