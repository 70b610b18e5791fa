#include "balloon/ride/pace.h"

namespace lumo::BalloonAdventure {

void Pace::AccelerationRates() {
  ++_balloonsPopped;
  auto isEvery = [this](int hits) { return hits > 0 && _balloonsPopped % hits == 0; };
  if (isEvery(tweaker.BalloonMoveBalloonPopCount)) {
    if (yModifier < tweaker.YMaximumValue) yModifier += tweaker.AccelerationYRate;
    if (xModifier < tweaker.XMaximumValue) xModifier += tweaker.AccelerationXRate;
  }
  if (isEvery(tweaker.SpeedAccelerateBalloonPopCount)) {
    _sinceChange = 0;
    if (speedChange <= tweaker.ParallaxSpeedMax) speedChange += tweaker.AccelerateSpeedBy;
    OnSpeedChange(speedChange);
  }
  if (isEvery(tweaker.SpawnDelayBalloonPopCount)) {
    _balloonsPopped = 0;
    if (spawnDelayReducer < tweaker.MinimumSpawnDelayValue) spawnDelayReducer += tweaker.ReduceSpawnDelayBy;
  }
}

void Pace::EnterFrame(float seconds) {
  _sinceChange += seconds;
  if (_sinceChange <= tweaker.IdleFramesCount) return;
  _sinceChange = 0;
  DecreaseRates();
}

void Pace::DecreaseRates() {
  yModifier = std::max(yModifier - tweaker.AccelerationYRate, 1.0f);
  xModifier = std::max(xModifier - tweaker.AccelerationXRate, 1.0f);
  spawnDelayReducer = std::max(spawnDelayReducer - tweaker.ReduceSpawnDelayBy, 0.0f);
  if (speedChange <= 1) return;
  OnSpeedChange(speedChange -= tweaker.AccelerateSpeedBy);
  if (speedChange < 1) OnSpeedChange(speedChange = 1);
}

}  // namespace lumo::BalloonAdventure
