/*
 * Lets a scene show particles, jolt an object or play sounds by handing each request to the shared
 * controllers and tweens.
 */
#include "educational/letters/cards/scene_effects.h"

#include "educational/letters/cards/effects.h"
#include "framework/ui/audio/manager_sounds.h"

namespace lumo::Educational::Letters {

REGISTER_TYPE(ParticleEffect)
REGISTER_TYPE(PunchEffect)
REGISTER_TYPE(ShakeEffect)
REGISTER_TYPE(AudioTrigger)

void ParticleEffect::Play(const std::string& charID) {
  if (!FindFirst<ParticlesController>()) return;
  const std::string& particle = value.empty() ? charID : value;
  ParticlesController::ShowParticle(Position(), particle.size() == 1 ? "char" : particle, particleScale, particle);
}

void JoltEffect::Play() {
  Tween::KillTarget(this);
  Sequence jolt;
  // Playing again kills a jolt midway, so the closing move aims at the position stored on the
  // first frame, not at wherever the object was when it was interrupted.
  jolt.Append(Jolt()).Append(Tween::Move(this, _position, 0.25f));
  jolt.SetEase(Ease::OutCubic).SetTarget(this);
}

void AudioTrigger::PlayEffect() { ManagerSounds::PlayEffect(soundName); }

void AudioTrigger::PlayBackground() { ManagerSounds::PlayBackground(soundName); }

}  // namespace lumo::Educational::Letters
