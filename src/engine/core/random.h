#pragma once

#include <cstdint>
#include <vector>

#include "engine/core/math.h"

namespace lumo {

// A repeatable generator: the same seed gives the same numbers on every platform.
class RandomGenerator {
 public:
  explicit RandomGenerator(uint64_t seed);

  uint64_t Next();
  int Range(int min, int max);        // leaves out max; min when the range is empty
  float Range(float min, float max);  // includes both ends
  float Value() { return Range(0.0f, 1.0f); }

 private:
  uint64_t state_;
};

// The app's shared generator, seeded from the run's seed.
class Random {
 public:
  static int Range(int min, int max) { return Shared().Range(min, max); }
  static float Range(float min, float max) { return Shared().Range(min, max); }
  static float Value() { return Shared().Value(); }
  static Vec2 InsideUnitCircle();
  static RandomGenerator& Shared();
  // Seed for a generator of one's own: another one at each call, the same sequence in each run of the same seed.
  static uint64_t NewSeed();
  static void SetRunSeed(uint64_t seed);

  template <class List>
  static auto& Element(List& list) {
    return list.at(Range(0, static_cast<int>(list.size())));
  }
};

}  // namespace lumo
