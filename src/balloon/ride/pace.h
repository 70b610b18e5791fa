#pragma once

#include "engine/engine.h"
#include "engine/time/sixtieths.h"

namespace lumo::BalloonAdventure {

struct GameSpeedTweaker {
  float AccelerationXRate = 0.1f, AccelerationYRate = 0.1f, XMaximumValue = 2, YMaximumValue = 2;
  float YSpeedMin = 1, YSpeedMax = 1;
  float IdleFramesCount = 3;  // seconds
  // After so many hits a thing gets faster; 0 never.
  int BalloonMoveBalloonPopCount = 2, SpeedAccelerateBalloonPopCount = 5, SpawnDelayBalloonPopCount = 15;
  float MinimumSpawnDelayValue = 0.6f, ReduceSpawnDelayBy = 0.1f;
  float ParallaxSpeedMax = 5, AccelerateSpeedBy = 0.2f;
  RECORD(AccelerationXRate, AccelerationYRate, XMaximumValue, YMaximumValue, YSpeedMin, YSpeedMax, IdleFramesCount,
         BalloonMoveBalloonPopCount, SpeedAccelerateBalloonPopCount, SpawnDelayBalloonPopCount, MinimumSpawnDelayValue,
         ReduceSpawnDelayBy, ParallaxSpeedMax, AccelerateSpeedBy)
};

// The ride follows the child: it gets faster with every few hits, and falls back as time passes and balloons escape.
class Pace {
 public:
  GameSpeedTweaker tweaker;
  float xModifier = 1, yModifier = 1;  // of the balloons' drift and rise
  float speedChange = 1;               // of the landscape
  float spawnDelayReducer = 0;         // seconds that each sixtieth takes off the wait for the next balloon
  float SpeedScale = 1;                // of the whole ride, 0.5 to 1
  Event<float> OnSpeedChange;          // with `speedChange`

  void AccelerationRates();  // a hit
  void EnterFrame(float seconds);
  void SubTractSpeedScale(float value) { SpeedScale = std::max(SpeedScale - value, 0.5f); }
  void Recover() { SpeedScale = std::min(SpeedScale + 0.001f * Sixtieths(), 1.0f); }  // a frame of driving
  float GetRandomYSpeed() const { return Random::Range(tweaker.YSpeedMin, tweaker.YSpeedMax) * yModifier; }

 private:
  void DecreaseRates();
  int _balloonsPopped = 0;
  float _sinceChange = 0;
};

}  // namespace lumo::BalloonAdventure
