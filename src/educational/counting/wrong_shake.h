#pragma once

#include "engine/engine.h"

namespace lumo::Educational::Counting {

// A wrong answer shakes its head, and rests for a moment.
inline Sequence WrongShake(const Mover& target) {
  return Sequence()
      .Append(Tween::ShakeRotation(target, {.duration = 0.22f, .strength = 50, .vibrato = 0, .randomness = 1}))
      .AppendInterval(0.1f);
}

}  // namespace lumo::Educational::Counting
