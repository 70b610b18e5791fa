#pragma once

#include "engine/engine.h"

namespace lumo {

using Pictures = std::vector<Ref<Renderer>>;

// Turns pictures red, or another colour, with their drawing still to be seen: red as a mere colour would make green and
// blue black. One with a material of its own keeps that. What it returns gives them their own look back, once.
Callback<> Blush(const Pictures& pictures, Color color = Color::Red);

struct Refusal {
  float shake = 0.22f, strength = 50;  // seconds, 0 for none; degrees
  float pause = 0.1f;                  // before it gets over it
};

// What all things do that are in the wrong place: they blush, turn quickly to and fro, and get over it. What follows is
// appended: Refuse(this, {SR_Body}).Append(JumpHome(0.3f)). Broken off, it doesn't stay red.
Sequence Refuse(const Mover& thing, const Pictures& pictures = {}, const Refusal& refusal = {});

// "Try again!" at the first call, the third and so on.
void SayTryAgain(int& counter, float delay = 0);

}  // namespace lumo
