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
  _autoStop.Stop();
  if (time > 0) _autoStop = StartRoutine(StopLater());
  ForAll(arrayParticles, [](ParticleSystem& each) {
    each.StopEmitting();
    each.Clear();
    each.Play();
  });
}

Routine ItemParticleSystem::StopLater() {
  co_await Seconds(time);
  Stop(autoStopWithAnimation);
}

void ItemParticleSystem::Stop(bool anim) {
  isOn = false;
  _autoStop.Stop();
  if (!anim) return SetActive(false);
  ForAll(arrayParticles, [](ParticleSystem& each) { each.StopEmitting(); });
}

void ItemParticleSystem::Hide() {
  _autoStop.Stop();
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
