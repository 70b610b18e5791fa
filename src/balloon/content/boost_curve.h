#pragma once

#include "engine/engine.h"

namespace lumo::BalloonAdventure {

// How a boost swells and dies away: seconds against 0 to 1. The vehicles need three keys at least.
class BoostCurve : public DataAsset {
  FIELDS(DataAsset, curve)
  Curve curve;

  float FadeTime() const { return curve.keys.at(curve.keys.size() - 2).time; }  // from here on its effect goes out
};

}  // namespace lumo::BalloonAdventure
