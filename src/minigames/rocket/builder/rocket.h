#pragma once

#include "engine/puppet/puppet.h"
#include "minigames/rocket/builder/rocket_puzzle.h"
#include "minigames/rocket/builder/sfx_name.h"
#include "minigames/rocket/cargo.h"

namespace lumo::RocketAdventure {

// Its suit has the colour of its rocket.
class ItemBear_RocketadventurePart1 : public ItemDragable_RocketAdventurePart2 {
  FIELDS(ItemDragable_RocketAdventurePart2, puppet, _dragParticles)
  Ref<Puppet> puppet;

  void Init() override;
  void Spawn();
  void Hide(bool anim) override;
  void ShakeAndBack() override;
  void BeforeRocketEnter();
  void OnRocketEnter(const Ref<Transform>& rocket);
  void SayTimeToFly() { Say(_bearTalks.timeToFly); }
  void SayLetsGo() { Say(_bearTalks.letsGo); }
  void SayGoodbye() { Say(SfxName::BearBye()); }

 private:
  void SetCarried(bool carried) override;
  void DisableDragTrails();
  Vec2 OffScreen() const;
  Tween Leap(Vec2 to, const char* sound);
  void Say(const std::string& line) { puppet->Say(ManagerSounds::PlayEffect(line)); }

  Ref<ItemParticleSystem> _dragParticles;
  SfxName::BearTalks _bearTalks;
};

// Is built, takes its bear, tells so, and flies after three steps.
class ItemRocket_RocketAdventurePart1 : public ItemPlace_RocketAdventurePart2 {
  FIELDS(ItemPlace_RocketAdventurePart2, _ship, _completedVisual, _strokes, _shadow, _rocketParticles1,
         _rocketParticles2, _flame, _bearTakeParticles, _bearTakePathTransforms)
  static constexpr const char *kBearIsIn = "onBearEnter", *kIsReady = "showButtons";
  Event<> OnConstructed, OnFly;

  void Spawn(const Ref<Puzzle_ShapePiecesNew>& cutter);
  void Take(const Ref<ItemDrag>& product) override;
  void TryFly(int flyState);  // 1, 2, 3
  void ComeDownUnseen();      // for the party
  const Ref<ItemBear_RocketadventurePart1>& PickedBear() const { return _pickedBear; }

 private:
  Routine Construct();
  Routine Board();
  Routine Launch();

  Ref<Transform> _ship;  // all that leaves the ground
  Ref<ItemObject> _completedVisual;
  Ref<Transform> _strokes, _shadow, _flame;
  Ref<ItemParticleSystem> _rocketParticles1, _rocketParticles2, _bearTakeParticles;
  std::vector<Ref<Transform>> _bearTakePathTransforms;  // for a bear from the right; the last is its seat
  Ref<ItemBear_RocketadventurePart1> _pickedBear;
};

}  // namespace lumo::RocketAdventure
