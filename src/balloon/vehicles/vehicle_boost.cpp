/*
 * Shows the boost in one of two ways: particles that run faster by a factor, or a flame whose
 * width grows and shrinks in time with the boost curve.
 */
#include "balloon/vehicles/vehicle_boost.h"

namespace lumo::BalloonAdventure {

REGISTER_TYPE(ParticleBoost)
REGISTER_TYPE(JeepBoost)

void ParticleBoost::SpeedUpParticles() {
  // Multiplied here and divided later, so an unpaired call would leave the speed changed.
  for (auto& particles : _boostEffect->arrayParticles) particles->simulationSpeed *= _coeff;
}

void ParticleBoost::SlowDownParticles() {
  for (auto& particles : _boostEffect->arrayParticles) particles->simulationSpeed /= _coeff;
}

void JeepBoost::Init() {
  _boostEffect->SetActive(false);
  _startScale = _boostEffect->transform->LocalScale();
}

void JeepBoost::EnableEffect() {
  Tween::KillTarget(_boostEffect);  // the last flame may have a frame left to shrink
  _boostEffect->transform->SetLocalScale(Vec3{0, _startScale.y, 0});
  _boostEffect->SetActive(true);
  _boostEffect->time = _boostCurve->curve.Length();
  // Full width is reached at the third key, so the curve needs at least three.
  Tween::ScaleX(_boostEffect, _startScale.x, _boostCurve->curve.keys.at(2).time)
      .OnComplete(_boostEffect, &ParticleElement::Play);
}

void JeepBoost::DisableEffect() {
  // Shrinks in what is left after the fade begins: 0.5 seconds for a length of 2.5 and a fade at
  // 2.
  Tween::ScaleX(_boostEffect, 0, _boostCurve->curve.Length() - _boostCurve->FadeTime()).OnComplete(this, [this] {
    _boostEffect->SetActive(false);
    _boostEffect->transform->SetLocalScale(_startScale);
  });
}

}  // namespace lumo::BalloonAdventure
