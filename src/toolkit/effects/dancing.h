#pragma once

#include "engine/engine.h"

// A party goes on until the curtain.

namespace lumo {

Routine KeepCheering();  // whoever on the stage has nothing else to do cheers again, each in its own time

void KeepHopping(const Ref<Transform>& thing, float height);  // not with a puppet in it, which cheers

}  // namespace lumo
