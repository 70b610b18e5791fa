#include "educational/framework/lobby/parallax.h"

namespace lumo::Educational {

REGISTER_TYPE(Parallax)
REGISTER_TYPE(ParallaxActivator)

static constexpr float kReached = 0.05f;

void Parallax::ActivateRandomVersion() {
  if (arrayParallaxVersions.empty()) return;
  Ref<SceneObject> chosen = Random::Element(arrayParallaxVersions);
  for (auto& version : arrayParallaxVersions) version->SetActive(version == chosen);
}

void Parallax::OnUpdate() {
  if (!parallaxActive) return;
  float x = transform->LocalPosition().x - moveSpeed * Time::Delta();
  PlaceAt(x);
  if (x < offsetOut) {
    onReset(this);
    PlaceAt(x += offsetIn - offsetOut);  // with what it went too far, or a gap would open beside its neighbour
  }
  if (x < -kReached) ZeroPositionReachedEvent();
}

std::vector<Ref<Parallax>> ParallaxActivator::Stretches(PARALLAX_LAYER layer) const {
  std::vector<Ref<Parallax>> found;
  for (auto& entry : arrayParallaxToLayer)
    if (entry.layer == layer) found.push_back(entry.parallax);
  return found;
}

void ParallaxActivator::OnEnable() {
  for (auto& ground : Stretches(PARALLAX_LAYER::GROUND)) ground->onReset.Set(this, &ParallaxActivator::OnGroundReset);
  for (auto& hills : Stretches(PARALLAX_LAYER::MOUNTAINS)) hills->onReset.Set(hills, &Parallax::ActivateRandomVersion);
}

void ParallaxActivator::Activate(int targetCycles, Vec3 playerWalkingPosition, Moments moments) {
  _lastParallax = nullptr;
  _currentCycles = 0;
  _targetCycles = targetCycles;
  _playerWalkingPosition = playerWalkingPosition;
  _moments = std::move(moments);
  for (auto& ground : Stretches(PARALLAX_LAYER::GROUND)) ground->ZeroPositionReachedEvent.Clear();
  SetAllLayersActive();
}

void ParallaxActivator::OnGroundReset(Ref<Parallax> ground) {
  ground->ActivateRandomVersion();
  if (++_currentCycles == 1) _moments.onFirstCycle();
  if (_currentCycles != _targetCycles) return;
  _moments.onLastCycleStarted(ground->transform);
  _lastParallax = ground;
  ground->ZeroPositionReachedEvent.Set(_moments.onFinished);
}

void ParallaxActivator::OnUpdate() {
  if (!_lastParallax || _currentCycles != _targetCycles) return;
  if (_lastParallax->Position().x - _playerWalkingPosition.x < kReached)
    std::exchange(_moments.onPlayerIdlePositionReached, nullptr)();
}

void ParallaxActivator::SetOnlyLayerActive(PARALLAX_LAYER layer) {
  for (auto& entry : arrayParallaxToLayer) entry.parallax->SetParallaxActive(entry.layer == layer);
}

void ParallaxActivator::SetAllLayersActive() {
  for (auto& entry : arrayParallaxToLayer) entry.parallax->SetParallaxActive(true);
}

void ParallaxActivator::CentreLastGround() {
  std::vector<Ref<Parallax>> grounds = Stretches(PARALLAX_LAYER::GROUND);
  std::ranges::rotate(grounds, std::ranges::find(grounds, _lastParallax));
  float x = 0;
  for (auto& ground : grounds) {
    ground->PlaceAt(x);
    x += (ground->offsetIn - ground->offsetOut) / static_cast<float>(grounds.size());
  }
}

}  // namespace lumo::Educational
