#pragma once

#include "framework/ui/item_particle_system.h"

namespace lumo::BalloonAdventure {

// Glitter and a chime behind the finger that came down last, once it has moved a little.
class FingerSparkle : public Component {
  FIELDS(Component, PS_Sparkles)
  void Follow(const Touch& touch, Vec2 point);
  void DisableSparkle();

 private:
  void Rest();
  Ref<ItemParticleSystem> PS_Sparkles;
  int _activeFingerID = -1;
  Vec2 _wpPrev;
  float _way = 0;
  bool _sparkleSoundIsOn = false;
};

}  // namespace lumo::BalloonAdventure
