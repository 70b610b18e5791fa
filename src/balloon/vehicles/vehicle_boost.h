#pragma once

#include "balloon/content/boost_curve.h"
#include "toolkit/effects/effects.h"

// What comes out behind a vehicle.

namespace lumo::BalloonAdventure {

class VehicleBoost : public Component {
 public:
  virtual void Init() {}
  virtual void EnableEffect() = 0;
  virtual void DisableEffect() = 0;
};

// Smoke, spray or bubbles.
class ParticleBoost : public VehicleBoost {
  FIELDS(VehicleBoost, _boostEffect, _coeff)
  void EnableEffect() override { _boostEffect->Play(); }
  void DisableEffect() override { _boostEffect->Stop(true); }
  void SpeedUpParticles();
  void SlowDownParticles();

 private:
  Ref<ItemParticleSystem> _boostEffect;
  float _coeff = 1.5f;  // so much faster in a boost
};

// A flame that grows and shrinks with the boost.
class JeepBoost : public VehicleBoost {
  FIELDS(VehicleBoost, _boostEffect, _boostCurve)
  void Init() override;
  void EnableEffect() override;
  void DisableEffect() override;

 private:
  Ref<ParticleElement> _boostEffect;
  Ref<BoostCurve> _boostCurve;
  Vec3 _startScale;
};

}  // namespace lumo::BalloonAdventure
