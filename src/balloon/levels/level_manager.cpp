#include "balloon/levels/level_manager.h"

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

void SimpleLevelManager::Init() {
  LevelManager::Init();
  _vehiclePoint = Get<VehiclePositioner>()->VehiclePos();
}

}  // namespace lumo::BalloonAdventure
