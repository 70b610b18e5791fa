#pragma once

#include <deque>

#include "framework/ui/item_particle_system.h"

namespace lumo::Puzzles {

class ItemBalloon : public Component {
  FIELDS(Component, SR_Body, balloonCollider, mainColor)
  Ref<SpriteRenderer> SR_Body;
  Ref<Collider> balloonCollider;
  Color mainColor;
  int randomIndex = 0;  // its place in the fan

  void Init();
  void MakeLive();  // shown and pulsing
  void KillLive();
  void Sway();  // every frame
  bool IsUnderFinger() const;
  void Burst(const Ref<ItemParticleSystem>& pieces);

 private:
  Vec3 _scale{1, 1, 1};
};

// Balloons that jump out from behind the finished item and hover in a fan until they are popped.
class BalloonSpawner : public Component {
  FIELDS(Component, arrayBalloons, arrayItemParticleSystem, balloonSpawnPosition, forward)
  Event<int> OnBalloonsShowed;
  Event<> OnBalloonPopped;

  void SpawnBalloon(bool randomNotSpawn);  // one to three; or, if so told, half the time none
  void Hide();
  void OnWake() override;
  void OnUpdate() override;

 private:
  void Spawn();
  int FreeSlot() const;
  void Hover(const Ref<ItemBalloon>& balloon);
  void PopBalloon(Ref<ItemBalloon> balloon);

  std::vector<Ref<ItemBalloon>> arrayBalloons;
  std::vector<Ref<ItemParticleSystem>> arrayItemParticleSystem;  // one for each balloon
  Vec2 balloonSpawnPosition;
  Vec2 forward{6, 9};  // the least and the most that they fly
  std::deque<Ref<ItemBalloon>> ballonDates;
  std::vector<Ref<ItemBalloon>> _arrayActiveballoons;  // oldest first
};

// Balloons that rise over the screen when the loop is over.
class GameEndBalloonSpawner : public Component {
  FIELDS(Component, PS_BalloonParticle, arrayBalloons, spawnIntensity, ballonSpeed, minOffset, padingX)
  void StartBalloonAnimaton();
  void DisableBalloons();
  void OnWake() override;
  void OnUpdate() override;

 private:
  void SpawnBalloon(Vec2 pos);

  Ref<ItemParticleSystem> PS_BalloonParticle;
  std::vector<Ref<ItemBalloon>> arrayBalloons;
  float spawnIntensity = 1;  // seconds between two
  float ballonSpeed = 1, minOffset = -2, padingX = 1;
  float spawnTime = 0;
  std::deque<Ref<ItemBalloon>> _balloonPool;
};

}  // namespace lumo::Puzzles
