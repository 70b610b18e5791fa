#pragma once

#include "engine/engine.h"

// A party goes on until the curtain.

namespace lumo {

Routine KeepCheering();  // whoever on the stage has nothing else to do cheers again, each in its own time

void KeepHopping(const Ref<Transform>& thing, float height);  // not with a puppet in it, which cheers

// Several that swim or fly round and round, from wherever they are.
struct Ring {
  Vec2 middle, reach;
  float lap = 20;           // seconds
  bool looksRight = false;  // as its picture is drawn
};
void JoinRing(const Ref<Transform>& thing, const Ref<SpriteRenderer>& body, float degrees, const Ring& ring);

}  // namespace lumo
