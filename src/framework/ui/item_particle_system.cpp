#include "framework/ui/item_particle_system.h"

namespace lumo {

REGISTER_TYPE(ItemParticleSystem)

// The group's own systems and those below each of them.
template <class Call>
static void ForAll(const std::vector<Ref<ParticleSystem>>& particles, Call call) {
  for (auto& member : particles)
    if (member)
      for (auto& each : member->GetAllInChildren<ParticleSystem>(true)) call(*each);
}

void ItemParticleSystem::Play() {
  isOn = true;
  isPlaying = false;
  SetActive(true);
  PlayEffect();
}

void ItemParticleSystem::PlayEffect() {
  if (!isOn || !isActive || isPlaying) return;
  isPlaying = true;
  CancelCall(_autoStop);
  if (time > 0) _autoStop = CallLater(time, {this, [this] { Stop(autoStopWithAnimation); }});
  ForAll(arrayParticles, [this](ParticleSystem& each) {
    each.playsHidden = persistOnParentDisable;
    each.StopEmitting();
    each.Clear();
    each.Play();
  });
}

void ItemParticleSystem::Stop(bool anim) {
  isOn = false;
  CancelCall(_autoStop);
  if (!anim) return SetActive(false);
  ForAll(arrayParticles, [](ParticleSystem& each) { each.StopEmitting(); });
}

void ItemParticleSystem::Hide() {
  CancelCall(_autoStop);
  isOn = isPlaying = false;
  SetActive(false);
}

void ItemParticleSystem::SetColor(Color color) {
  for (auto& member : arrayParticles)
    if (member) member->colors = {color};
}

void ItemParticleSystem::OnEnable() {
  isActive = true;
  PlayEffect();
}

void ItemParticleSystem::OnDisable() {
  if (persistOnParentDisable) return;
  isActive = false;
  Stop(false);
}

}  // namespace lumo
