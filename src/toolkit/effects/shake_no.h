#pragma once

#include "engine/engine.h"

namespace lumo {

// The quick turn to and fro of a thing that was put in the wrong place.
inline Tween ShakeNo(const Mover& thing, float seconds = 0.22f) {
  return Tween::ShakeRotation(thing, {.duration = seconds, .strength = 50, .vibrato = 0, .randomness = 1});
}

}  // namespace lumo
