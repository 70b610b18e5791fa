#include "balloon/ride/module.h"

#include "balloon/ride/game_controller.h"
#include "framework/core/analytics/module_game_analytics.h"
#include "framework/core/scene_loader.h"
#include "framework/ui/audio/manager_sounds.h"

namespace lumo::BalloonAdventure {

REGISTER_TYPE(BalloonAdventure::DataBallonGames)
REGISTER_TYPE(BalloonAdventure::ItemGridBalloonLobby)
REGISTER_TYPE(BalloonAdventure::BalloonController)

BalloonModuleData::BalloonModuleData(Ref<ModuleGameData> game, Ref<ModuleData> module, Vec3 clickPosition,
                                     GamePlayType gamePlayType)
    : ModuleStartData(std::move(game), std::move(module), clickPosition), _gamePlayType(gamePlayType) {
  ModuleStartData::GetExtraAnalyticsParameters().Add("balloon_category", Category());
}

void ItemGridBalloonLobby::SelectCategory(GamePlayType gamePlayType) {
  activeGamePlayType = gamePlayType;
  ShowCategory();
  ManagerSounds::PlayEffect("fx_page14");
  for (auto& icon : Icons()) icon->DoSimpleScale();
}

void ItemGridBalloonLobby::ShowCategory() {
  for (auto& icon : arrayCategoryIcons)
    icon.Image_Category->sprite = icon.gamePlayType == activeGamePlayType ? icon.spriteSelected : icon.spriteDefault;
}

void ItemGridBalloonLobby::OnStartGameButtonClick(Ref<ModuleGameGridIcon> icon) {
  Ref<ModuleViewGameData> game = icon->ModuleGameViewData();
  InvokeStartGameButtonClickEvent(
      std::make_shared<ModuleViewStartData>(game, _moduleIdentifier, icon->Position()),
      std::make_shared<BalloonModuleData>(game->ModuleGameData(), _moduleIdentifier->ModuleData(), icon->Position(),
                                          activeGamePlayType));
}

void BalloonController::StartModuleGameplay(const std::shared_ptr<BalloonModuleData>& start) {
  _activeModuleGame = start->ModuleGame();
  FinishLoadingSceneEvent(_activeModuleGame, _moduleData);
  ModuleGameAnalytics::GameStart(_activeModuleGame, start->GetExtraAnalyticsParameters());
  StartRoutine(LoadBalloonAdventure(start->Category()));
}

Routine BalloonController::LoadBalloonAdventure(std::string category) {
  Ref<DataBallonGames> ride = _activeModuleGame.As<DataBallonGames>();
  Ref<SceneObject> vehicle = ride ? ride->LoadVehicle() : nullptr;
  co_await NextFrame();
  Ref<ModifiedBalloonSystem> balloons = LoadModifiedBalloonSystem();
  if (!balloons) {
    Log::Error("Failed to load modified balloon system");
    co_return UnLoadLevel();
  }
  _gameController->Init(balloons);
  _gameController->callBack_Exit = {this, &BalloonController::LoadGridLobby};
  _gameController->callBack_Finish = {this, &BalloonController::OnFinish};
  _gameController->callBack_Failed = {this, &BalloonController::OnFailed};
  StartGameplayEvent(_activeModuleGame, _moduleData);
  _gameController->LoadLevel(_activeModuleGame->SceneName(), vehicle, category);
}

Ref<ModifiedBalloonSystem> BalloonController::LoadModifiedBalloonSystem() const {
  Ref<SceneObject> original = FindTemplate(_modifiedBalloonSystem);
  return original ? Copy(original, _gameController->transform)->Get<ModifiedBalloonSystem>() : nullptr;
}

void BalloonController::OnGameExit() {
  if (_gameController) _gameController->Trigger_ButtonClick_ExitGame();
}

void BalloonController::OnFinish() {
  ModuleGameAnalytics::GameDone();
  LoadGridLobby();
}

void BalloonController::OnFailed() {
  _gameController->Hide();
  UnLoadLevel();
}

void BalloonController::LoadGridLobby() {
  _gameController->Hide();
  ManagerSounds::PlayEffect("fx_tx_bye_bye");
  ExitFromGameplayEvent(_activeModuleGame, _moduleData, GameParameterBuilder::Empty());
  ModuleGameAnalytics::GameExit();
  UnLoadLevel();
}

void BalloonController::UnLoadLevel() {
  SceneLoader::UnloadSceneAsync(sceneName, Callback<>::EvenAfter(this, &BalloonController::OnUnloaded));
}

void BalloonController::OnUnloaded() {
  Assets::FreeUnused();
  UnloadGameplaySceneEvent(_activeModuleGame, _moduleData);
}

}  // namespace lumo::BalloonAdventure
