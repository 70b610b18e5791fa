#include "balloon/levels/level_manager.h"

#include "framework/ui/audio/manager_sounds.h"
#include "toolkit/effects/dancing.h"
#include "toolkit/effects/effects.h"

namespace lumo::BalloonAdventure {

REGISTER_TYPE(ClassicLevelManager)
REGISTER_TYPE(VehiclePositioner)
REGISTER_TYPE(SimpleLevelManager)

void LevelManager::Init() {
  _parallax->Init();
  _initIsCompleted = true;
}

void LevelManager::UpdateFrame(float speed) {
  if (_initIsCompleted) _parallax->UpdateFrame(speed);
}

void ClassicLevelManager::Init() {
  LevelManager::Init();
  for (auto& musician : _band) musician->SetActive(false);
}

void ClassicLevelManager::ShowProgress(float share) {
  constexpr float kFromOutside = 22, kCatchUp = 2.5f;
  for (size_t i = 0; i < _band.size(); ++i) {
    const Ref<Transform>& musician = _band[i];
    bool isDue = share >= static_cast<float>(i + 1) / static_cast<float>(_band.size() + 1);
    if (!isDue || musician->object->IsActive()) continue;
    musician->SetActive(true);
    float place = musician->Position().x;
    Tween::MoveX(musician, place, kCatchUp).SetFrom(place - kFromOutside).SetEase(Ease::OutQuad);
    ManagerSounds::PlayEffect(_joinSounds.at(i), 0, kCatchUp / 2, false, {}, 0.6f);
  }
}

void SimpleLevelManager::Init() {
  LevelManager::Init();
  _vehiclePoint = Get<VehiclePositioner>()->VehiclePos();
  for (auto& waiting : _friends) waiting->SetActive(false);
}

void SimpleLevelManager::WelcomeFriends() {
  constexpr float kOneByOne = 0.15f, kHop = 0.4f;
  for (size_t i = 0; i < _friends.size(); ++i) {
    const Ref<Transform>& waiting = _friends[i];
    PopUp(waiting).SetDelay(kOneByOne * static_cast<float>(i + 1));
    KeepHopping(waiting, kHop);
  }
}

}  // namespace lumo::BalloonAdventure
