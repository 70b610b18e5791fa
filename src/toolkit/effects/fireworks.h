#pragma once

#include "framework/ui/item_particle_system.h"

namespace lumo {

// One burst after the other, each somewhere else and never the same twice in a row.
class Fireworks : public Component {
  FIELDS(Component, bursts, areaSize)
  std::vector<Ref<ItemParticleSystem>> bursts;  // at least two
  int areaSize = 70;                            // percent of the screen

  void Play() { StartRoutine(Burst()); }
  void Stop() { StopRoutines(); }
  static void PlaySounds();  // of one burst

 private:
  Routine Burst();
};

}  // namespace lumo
