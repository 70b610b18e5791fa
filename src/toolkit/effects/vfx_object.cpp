#include "toolkit/effects/vfx_object.h"

namespace lumo {

REGISTER_TYPE(VfxObject)

void VfxObject::Initialize(int deltaOrder, bool isLooping, float period, std::string sortingOrderName) {
  StopRoutines();
  SetValues();
  ChangeOrders(deltaOrder - std::exchange(_deltaOreder, deltaOrder), sortingOrderName);
  SetActive(true);
  StartRoutine(PlayNextFrame(isLooping));
  if (!isLooping) StartRoutine(DisableAfter(period));
}

Routine VfxObject::PlayNextFrame(bool isLooping) {
  _isCurrentlyActive = true;
  co_await NextFrame();
  PlayParticles(isLooping);
}

Routine VfxObject::DisableAfter(float period) {
  co_await Seconds(period);
  Disable();
}

void VfxObject::Disable() {
  _isCurrentlyActive = false;
  ResetValues();
  transform->SetLocalScale(1);
  transform->SetParent(nullptr);
  SetActive(false);
}

void VfxObject::OnDisable() { ChangeOrders(-std::exchange(_deltaOreder, 0), "Default"); }

void VfxObject::PlayParticles(bool loop) {
  for (auto& particles : _paticles) {
    particles->loop = loop;
    particles->Play();
  }
}

void VfxObject::ChangeOrders(int deltaOrder, const std::string& orderName) {
  CheckForParticles();
  for (auto& particles : _paticles) {
    particles->layer = SortingLayer(orderName);
    particles->order += deltaOrder;
  }
}

void VfxObject::CheckForParticles() {
  if (!_paticles.empty()) return;
  _paticles = GetAllInChildren<ParticleSystem>();
  for (auto& particles : _paticles) particles->playOnEnable = particles->loop = false;
}

void VfxObject::SetValues() {
  transform->SetLocalPosition(initLocalPos);
  transform->SetLocalScale(initLocalScale);
  transform->SetAngles(initEulaerAngles);
}

void VfxObject::ResetValues() {
  initLocalPos = initEulaerAngles = {};
  initLocalScale = {1, 1, 1};
}

}  // namespace lumo
