/*
 * Draws repeatable numbers from a 64-bit state that each draw moves on. Seeds for other generators
 * come from a second generator, so asking for one leaves the shared sequence as it was. SetRunSeed
 * restarts both.
 */
#include "engine/core/random.h"

namespace lumo {

RandomGenerator::RandomGenerator(uint64_t seed) : state_(seed) {}

uint64_t RandomGenerator::Next() {
  state_ += 0x9e3779b97f4a7c15;
  uint64_t z = state_;
  z = (z ^ (z >> 30)) * 0xbf58476d1ce4e5b9;
  z = (z ^ (z >> 27)) * 0x94d049bb133111eb;
  return z ^ (z >> 31);
}

int RandomGenerator::Range(int min, int max) {
  if (max <= min) return min;
  // Widened before subtracting, since the distance between two ints can overflow an int.
  uint64_t span = static_cast<uint64_t>(static_cast<int64_t>(max) - min);
  return static_cast<int>(min + static_cast<int64_t>(Next() % span));
}

float RandomGenerator::Range(float min, float max) {
  constexpr uint64_t steps = 1 << 24;  // what a float tells apart
  return min + (max - min) * (static_cast<float>(Next() % (steps + 1)) / static_cast<float>(steps));
}

static RandomGenerator sharedGenerator(1);
static RandomGenerator seedGenerator(2);

RandomGenerator& Random::Shared() { return sharedGenerator; }
uint64_t Random::NewSeed() { return seedGenerator.Next(); }

void Random::SetRunSeed(uint64_t seed) {
  sharedGenerator = RandomGenerator(seed);
  seedGenerator = RandomGenerator(~seed);
}

Vec2 Random::InsideUnitCircle() {
  // The root spreads points evenly over the area instead of crowding the centre.
  float radius = std::sqrt(Value()), angle = Value() * 2 * kPi;
  return {radius * std::cos(angle), radius * std::sin(angle)};
}

}  // namespace lumo
