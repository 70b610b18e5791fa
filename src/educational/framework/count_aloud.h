#pragma once

#include "engine/engine.h"

namespace lumo::Educational {

struct CountingPace {
  int first = 1, step = 1;
  float beat = 0.45f;      // seconds from one number to the next, where its word isn't longer
  bool tenAtOnce = false;  // the first ten show themselves together, and "ten" is the first that is said
};

// The way to count: once nobody speaks, one thing after the other shows itself, and its number is said.
Routine CountAloud(size_t things, std::function<void(size_t)> show, CountingPace pace = {});
Routine CountAloud(std::vector<Mover> things, CountingPace pace = {});  // each swells
void SwellWhenCounted(const Mover& thing);

}  // namespace lumo::Educational
