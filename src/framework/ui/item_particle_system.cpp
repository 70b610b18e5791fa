/*
 * Starts and stops a group of particle systems together, and starts them only while the effect is
 * both wanted and shown. Play may come below a hidden parent: isOn then waits until OnEnable calls
 * PlayEffect, and isPlaying keeps the two calls from starting it twice.
 */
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
  // A timer left from an earlier start would cut this one short.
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
  if (!anim) SetActive(false);
  if (!anim && !persistOnParentDisable) return;  // hidden, they are gone
  ForAll(arrayParticles, [anim](ParticleSystem& each) {
    each.StopEmitting();
    if (!anim) each.Clear();
  });
}

void ItemParticleSystem::Hide() {
  isPlaying = false;
  Stop(false);
}

// Reaches only the listed systems, not those below them as ForAll does.
void ItemParticleSystem::SetColor(Color color) {
  for (auto& member : arrayParticles)
    if (member) member->colors = {color};
}

void ItemParticleSystem::OnEnable() {
  isActive = true;
  PlayEffect();
}

void ItemParticleSystem::OnDisable() {
  // isActive must stay set, or Play would wait for the parent to be shown.
  if (persistOnParentDisable) return;
  isActive = false;
  Stop(false);
}

}  // namespace lumo
