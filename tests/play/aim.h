#pragma once

#include "engine/core/random.h"
#include "engine/engine.h"

// Where a finger comes down that means a thing, and where it lets go. All in the world.

namespace lumo {

struct Aim {
  Vec2 point;           // on what is seen of the thing; the very one that was meant where no other will do
  std::string deaf;     // more than a tenth of its picture doesn't answer: how much, and where
  Ref<Collider> thing;  // none in the user interface
};
Aim AimAt(Vec2 meant, RandomGenerator& chance);

// How much further a finger moves that has brought the thing to the middle of its place: at least half of it lies there
// then.
Vec2 ChooseDrop(Vec2 meant, const Ref<Collider>& thing, RandomGenerator& chance);

}  // namespace lumo
