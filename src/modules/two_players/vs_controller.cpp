#include "modules/two_players/vs_controller.h"

#include "framework/core/analytics/module_game_analytics.h"
#include "framework/core/scene_loader.h"
#include "framework/core/shared_scene_resources.h"
#include "framework/ui/audio/manager_sounds.h"
#include "modules/two_players/vs_game.h"

namespace lumo::TwoPlayers {

REGISTER_TYPE(VSGameController)
REGISTER_TYPE(TempSceneManager)

void VSGameController::StartModuleGameplay(const std::shared_ptr<ModuleStartData>& moduleStartData) {
  _activeModuleGame = moduleStartData->ModuleGame();
  CallLater(_loadGameDelay, {this, &VSGameController::LoadGame});
}

const DataVSGameAssociator* VSGameController::GetCategory(const Ref<ModuleGameData>& game) const {
  for (auto& entry : _arrayVSGameData)
    if (entry.vsGames == game || entry.vsGames->SceneName() == game->SceneName()) return &entry;
  return nullptr;
}

void VSGameController::LoadGame() {
  currentVSGame = GetCategory(_activeModuleGame);
  if (!currentVSGame) {
    Log::Error("No scene for " + _activeModuleGame->DisplayName());
    return TakeUnloadEvent()();  // the lobby takes over again
  }
  SceneLoader::LoadScene(currentVSGame->sceneName, LoadSceneMode::Additive,
                         {this, [this] { StartRoutine(OnGameLoaded()); }}, {this, [this] { TakeUnloadEvent()(); }});
}

Routine VSGameController::OnGameLoaded() {
  FinishLoadingSceneEvent.Raise(_activeModuleGame, _moduleData);
  ModuleGameAnalytics::GameStart(_activeModuleGame);
  co_await EndOfFrame();
  SharedSceneResources::SetPhysicsRaycasterActive(true);
  FindFirst<KW_VS_GameBase>()->CallBack_OnGameExit.Add(this, &VSGameController::OnGameExit);
  StartGameplayEvent.Raise(_activeModuleGame, _moduleData);
}

static Routine AfterUnload(std::function<void()> unloaded) {
  SharedSceneResources::SetPhysicsRaycasterActive(false);
  ManagerSounds::PlayEffect("fx_tx_bye_bye");
  unloaded();
  for (int frame = 0; frame < 4; ++frame) co_await EndOfFrame();
  Assets::FreeUnused();
}

void VSGameController::OnGameExit(GameParameterBuilder parameters) {
  if (!currentVSGame) return;
  // The lobby may take this controller away as soon as it hears of the end, so what follows needs none.
  SceneLoader::UnloadScene(std::exchange(currentVSGame, nullptr)->sceneName, AfterUnload(TakeUnloadEvent()));
  ExitFromGameplayEvent.Raise(_activeModuleGame, _moduleData, parameters);
  ModuleGameAnalytics::GameExit(parameters);
}

}  // namespace lumo::TwoPlayers
