#include "balloon/ride/game_controller.h"

#include "balloon/ride/finale.h"
#include "balloon/utils.h"
#include "framework/core/manager_time.h"
#include "framework/core/scene_loader.h"
#include "framework/ui/audio/manager_sounds.h"
#include "toolkit/effects/dancing.h"

namespace lumo::BalloonAdventure {

REGISTER_TYPE(BalloonAdventure::GameController)

using Balloons = ModifiedBalloonSystem::State;
using Action = VehicleBase::VehicleAction;

namespace {

// Handed to somebody as a callback, and awaited.
class Signal {
 public:
  operator Callback<>() const {
    return [isGiven = _isGiven] { *isGiven = true; };
  }
  bool KeepWaiting() const { return !*_isGiven; }

 private:
  std::shared_ptr<bool> _isGiven = std::make_shared<bool>(false);
};

}  // namespace

void GameController::Init(const Ref<ModifiedBalloonSystem>& systemBalloons) {
  _systemBalloons = systemBalloons;
  _systemBalloons->ActionBalloonPopEvent = {this, &GameController::OnBalloonPopEvent};
  _systemBalloons->CallBack_Collected = {this, &GameController::Cheer};
  _systemBalloons->CallBack_Status = {this, &GameController::OnBalloonSystemStatus};
  SC_ExitSystem->AddListener({this, &GameController::Trigger_ButtonClick_ExitGame});
}

void GameController::LoadLevel(std::string levelID, Ref<SceneObject> vehicleTemplate, std::string balloonsID) {
  _levelID = std::move(levelID);
  Activate();
  SC_ExitSystem->Hide();
  StartRoutine(InitaiteLevelManager(std::move(vehicleTemplate), std::move(balloonsID)));
}

Routine GameController::InitaiteLevelManager(Ref<SceneObject> vehicleTemplate, std::string balloonsID) {
  co_await SceneLoader::LoadSceneAsync(_levelID, LoadSceneMode::Additive, {});
  _currentLevel = FindFirst<LevelManager>();
  if (!_currentLevel) co_return callBack_Failed();
  _currentLevel->Init();
  if (!IsClassic()) {
    if (!vehicleTemplate) {
      Log::Error("No Vehicle!");
      co_return callBack_Failed();
    }
    co_await ActivateVehicle(vehicleTemplate);
  }
  co_await LoadBalloons(balloonsID);
}

Routine GameController::ActivateVehicle(Ref<SceneObject> vehicleTemplate) {
  _itemVehicle = CopyAt(vehicleTemplate, _currentLevel->VehiclePoint(), transform)->Get<VehicleBase>();
  _itemVehicle->Init(_currentLevel->VehiclePoint());
  co_await Seconds(1);
  Signal isThere;
  _itemVehicle->Activate(isThere);
  co_await isThere;
}

Routine GameController::LoadBalloons(std::string balloonsID) {
  co_await _systemBalloons->Activate(balloonsID, _levelID, IsClassic() ? BalloonMode::VERTICAL : BalloonMode::ANGLE);
  if (_systemBalloons->GetState() == Balloons::Stopped) co_return callBack_Failed();
  _arrayMiniGameManagers = _systemBalloons->MiniGames();
  Utils::Shuffle(_arrayMiniGameManagers);
  SC_ExitSystem->Show();
  ManagerSounds::PlayBackground(_currentLevel->BgMusic(), 0, 0, 0.7f);
  if (_itemVehicle) _itemVehicle->StartVehicle();
  _gameIsMoving = _isActivated = true;
  _currentLevel->ShowProgress(_systemBalloons->ShareCollected());
}

// A quick child speeds up the landscape; the balloons have a drift of their own for that.
void GameController::OnUpdate() {
  if (!_isActivated) return;
  float speed = NextSpeed(), worldSpeed = speed * _systemBalloons->pace.speedChange;
  _currentLevel->UpdateFrame(worldSpeed);
  if (_itemVehicle) _itemVehicle->UpdateFrame(worldSpeed);
  _systemBalloons->UpdateFrame(speed);
}

// The way of this frame.
float GameController::NextSpeed() {
  float base = RegularSpeed;
  if (isInBoost) {
    _curveTime += Time::Delta();
    isInBoost = _curveTime < _boostCurve->curve.Length();
    base += (BoostSpeed - RegularSpeed) * _boostCurve->curve.At(_curveTime);
  }
  if (!_gameIsMoving) return 0;
  float speed = base * Time::Delta() * _systemBalloons->pace.SpeedScale;
  _systemBalloons->pace.Recover();
  return speed;
}

void GameController::OnBalloonPopEvent(BalloonType type) {
  if (type == BalloonType::v_boost) return TryMakeAction(Action::Boost);
  TryMakeAction(type == BalloonType::v_flip ? Action::Flip : Action::Dance);
}

// The driver, or who else has come to see the balloons.
void GameController::Cheer() {
  _currentLevel->ShowProgress(_systemBalloons->ShareCollected());
  for (auto& friendOfChild : FindAll<ItemChar>()) friendOfChild->PlayAnim(ItemChar::CharAnimName::happy);
}

// A parked vehicle does no tricks: they would bring it back into the little game.
void GameController::TryMakeAction(Action action) {
  if (!_itemVehicle || _isParked || _itemVehicle->IsDoingAction()) return;
  _itemVehicle->TryMakeAction(action);
  if (action != Action::Boost) return;
  isInBoost = true;
  _curveTime = 0;
  ManagerSounds::PlayEffect("fx_rocket");
  _currentLevel->PerformBoost();
}

void GameController::OnBalloonSystemStatus(Elements elements, BS_Status status) {
  if (status == BS_Status::FINISH) {
    _stop = StartRoutine(Finish(std::move(elements)));
  } else if (!IsClassic() && !_stop.IsRunning()) {
    _stop = StartRoutine(StopOver(std::move(elements)));
  }
}

Routine GameController::StopOver(Elements elements) {
  co_await RunMinigame(std::move(elements));
  _itemVehicle->EnterBackToScene();
  co_await Seconds(1);
  _gameIsMoving = true;
  Signal drives;
  _itemVehicle->StartVehicle(drives);
  co_await drives;
  _isParked = false;
  _systemBalloons->SetState(Balloons::Running);
}

Routine GameController::Finish(Elements elements) {
  if (RoutineHandle stopOver = _stop; stopOver.IsRunning()) co_await stopOver;
  if (!IsClassic()) co_await RunMinigame(std::move(elements));
  Celebrate();
  _systemBalloons->Hide(IsClassic());
  co_await Seconds(0.3f);
  PS_Win1->Play();
  PS_Win2->Play();
  ManagerSounds::PlayEffect("fx_correct2");
  co_await Seconds(0.15f);
  ManagerSounds::PlayEffect("fx_chearing2");
  co_await Seconds(3);
  callBack_Finish();
}

// The driver comes back to the feast, where friends are waiting.
void GameController::Celebrate() {
  Finale::FillSky(_systemBalloons->LetGoCollected(transform), _systemBalloons->IsFromRight());
  _currentLevel->WelcomeFriends();
  StartRoutine(KeepCheering());
  if (!_itemVehicle) return;
  _itemVehicle->EnterBackToScene(
      {&*_itemVehicle, [vehicle = _itemVehicle] { vehicle->PlayDriverAnimation(ItemChar::CharAnimName::happy); }});
}

// The vehicle brakes and backs out of the way; this ends with the little game.
Routine GameController::RunMinigame(Elements elements) {
  while (isInBoost) co_await NextFrame();
  _systemBalloons->SetState(Balloons::Paused);
  _loadedMinigame = LoadMinigame(elements);
  co_await Seconds(1);
  _isParked = true;
  Signal stands, isAway, isPlayed;
  _itemVehicle->StopVehicle(true, stands);
  co_await stands;
  _itemVehicle->ExitScene(isAway);
  co_await isAway;
  _gameIsMoving = false;

  if (!_loadedMinigame) co_return;
  ManagerSounds::PlayEffect(Random::Range(0, 3) < 2 ? "fx_tx_lets_play" : "fx_tx_can_you_solve_this");
  _loadedMinigame->callback_finish = isPlayed;
  _loadedMinigame->Activate(GetMinigameBounds(), {});
  co_await isPlayed;
}

// Hidden.
Ref<MinigameManager> GameController::LoadMinigame(const Elements& balloonsData) {
  if (_arrayMiniGameManagers.empty()) return nullptr;
  const std::string& name = _arrayMiniGameManagers[_indexMiniGame++ % _arrayMiniGameManagers.size()];
  Ref<SceneObject> original = FindTemplate(name);
  if (!original) {
    Log::Error("There is no little game \"" + name + "\"");
    return nullptr;
  }
  Ref<MinigameManager> game = Copy(original, transform)->Get<MinigameManager>();
  game->dataGuid = _systemBalloons->dataGuid;
  game->levelElements = _systemBalloons->LevelElements();
  game->land = _systemBalloons->Land();
  game->SetData(balloonsData);
  game->Init(_currentLevel->IsAirborne() && _levelID != "arctic");  // the helicopter flies over firm ice
  return game;
}

// Once: a child presses a button more than once.
void GameController::Trigger_ButtonClick_ExitGame() {
  if (auto leave = std::exchange(callBack_Exit, {}))
    leave(_systemBalloons->IndexValue(), _loadedMinigame ? _loadedMinigame->Name() : "");
}

// From the level's floor up to the progress row.
WorldBox GameController::GetMinigameBounds() const {
  float left = -Utils::ScreenBounds2D().extents.x, right = -left - 0.5f;
  float bottom = _currentLevel->MinigameBottomPoint().y, top = _systemBalloons->IndicatorPos().y;
  return {{(left + right) / 2, (bottom + top) / 2, 0}, {(right - left) / 2, (top - bottom) / 2, 0}};
}

void GameController::Hide() {
  BalloonSceneBase::Hide();
  ClearGame();
}

void GameController::ClearGame() {
  Tween::KillAll();
  StopRoutines();
  ManagerTime::StopRoutines();
  isInBoost = _isActivated = false;
  callBack_Exit = nullptr;
  SC_ExitSystem->Hide();
  _systemBalloons->Hide(false);
  if (_loadedMinigame) Destroy(Ref<SceneObject>(_loadedMinigame->object));
  if (_itemVehicle) Destroy(Ref<SceneObject>(_itemVehicle->object));
  ManagerSounds::UnloadTempAudio();
  if (_currentLevel) ManagerSounds::StopSound(_currentLevel->BgMusic());
  ManagerSounds::StopSound(VehicleBase::SfxName::engineSfx);
  if (SceneLoader::IsSceneLoaded(_levelID)) SceneLoader::UnloadScene(_levelID);
}

}  // namespace lumo::BalloonAdventure
