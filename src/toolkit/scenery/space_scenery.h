#pragma once

#include "engine/engine.h"

namespace lumo {

class ItemPlanet_RocketAdventurePart2 : public Component {
  FIELDS(Component, _rotationDuration)
  void StartRotating();  // clockwise, for ever
  void StopRotating() { Tween::KillTarget(this); }

 private:
  float _rotationDuration = 60;  // seconds for one turn
};

// Flies in to where the scene has put it, and hovers there.
class ItemUfoShip_RocketAdventurePart2 : public Component {
 public:
  void Init();  // it waits beyond the upper right corner
  void Spawn();
  void StartFloatingInAir();
  void StopFloatingInAir() { Tween::KillTarget(this); }
  void FlyOver();  // out to the left, and in again
  void PlayFlySfx(float delay);

 private:
  Vec2 _inAirPos;
};

}  // namespace lumo
