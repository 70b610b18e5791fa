#pragma once

#include "balloon/levels/level_manager.h"
#include "balloon/minigames/minigame_manager.h"
#include "balloon/ride/balloon_system.h"
#include "balloon/ride/exit_sign.h"
#include "balloon/ride/scene_base.h"
#include "balloon/vehicles/vehicle.h"

namespace lumo::BalloonAdventure {

// One ride: landscape, vehicle and balloons move at one speed, stop for a little game when the balloons say so, and
// arrive after a last one. The classic level has only the balloons.
class GameController : public BalloonSceneBase {
  FIELDS(BalloonSceneBase, PS_Win1, PS_Win2, SC_ExitSystem, _boostCurve)
  METHODS(BalloonSceneBase, Trigger_ButtonClick_ExitGame)
  static constexpr float RegularSpeed = 5.6f, BoostSpeed = 30;  // units a second

  Callback<size_t, std::string> callBack_Exit;  // how many elements are collected, and the last little game's name
  Callback<> callBack_Finish;
  Callback<> callBack_Failed;  // the ride can't begin

  void Init(const Ref<ModifiedBalloonSystem>& systemBalloons);
  // `levelID` names the level's scene and its own balloons, `balloonsID` what is learnt.
  void LoadLevel(std::string levelID, Ref<SceneObject> vehicleTemplate, std::string balloonsID);
  void TryMakeAction(VehicleBase::VehicleAction action);
  void Trigger_ButtonClick_ExitGame();
  void Hide() override;  // and clears the ride away

  bool IsInBoost() const { return isInBoost; }
  void OnUpdate() override;

 private:
  Routine InitaiteLevelManager(Ref<SceneObject> vehicleTemplate, std::string balloonsID);
  Routine ActivateVehicle(Ref<SceneObject> vehicleTemplate);
  Routine LoadBalloons(std::string balloonsID);
  void ClearGame();
  float NextSpeed();
  void OnBalloonPopEvent(BalloonType type);
  void Cheer();
  void OnBalloonSystemStatus(Elements elements, BS_Status status);
  Routine StopOver(Elements elements);
  Routine Finish(Elements elements);
  void Celebrate();
  Routine RunMinigame(Elements elements);
  Ref<MinigameManager> LoadMinigame(const Elements& balloonsData);
  WorldBox GetMinigameBounds() const;
  bool IsClassic() const { return static_cast<bool>(_currentLevel.As<ClassicLevelManager>()); }

  Ref<ItemParticleSystem> PS_Win1, PS_Win2;
  Ref<ExitSystem2> SC_ExitSystem;
  Ref<BoostCurve> _boostCurve;

  Ref<ModifiedBalloonSystem> _systemBalloons;
  std::string _levelID;
  Ref<LevelManager> _currentLevel;
  Ref<VehicleBase> _itemVehicle;
  DataMiniGames _arrayMiniGameManagers;
  size_t _indexMiniGame = 0;
  Ref<MinigameManager> _loadedMinigame;
  RoutineHandle _stop;  // for a little game or for good
  bool _isActivated = false, _gameIsMoving = false, isInBoost = false;
  bool _isParked = false;  // from braking until it drives again
  float _curveTime = 0;
};

}  // namespace lumo::BalloonAdventure
