#include "educational/framework/lobby/module_controller.h"

#include "educational/framework/lobby/lobby.h"
#include "framework/core/analytics/module_game_analytics.h"
#include "framework/core/scene_loader.h"
#include "framework/core/shared_scene_resources.h"

namespace lumo::Educational {

REGISTER_TYPE(MathGamesController)

void MathGamesController::StartModuleGameplay(const std::shared_ptr<ModuleStartData>& moduleStartData) {
  _activeModuleGame = moduleStartData->ModuleGame();
  StartRoutine(OpenLobby());
}

Routine MathGamesController::OpenLobby() {
  co_await Seconds(_loadGameDelay);
  co_await SceneLoader::LoadSceneAsync(_activeModuleGame->SceneName(), LoadSceneMode::Additive, {});
  FinishLoadingSceneEvent(_activeModuleGame, _moduleData);
  Ref<EducationalGamesLobby> lobby = FindFirst<EducationalGamesLobby>();
  if (!lobby) {
    Log::Error("There is no lobby in the scene " + _activeModuleGame->SceneName());
    OnMusicGameEnds();  // the host takes over again
    co_return;
  }
  ModuleGameAnalytics::InnerGameClick(_activeModuleGame);
  SharedSceneResources::SetPhysicsRaycasterActive(true);
  _exitButtonInstance = Copy(_exitButtonTemplate, lobby->transform);
  _exitButtonInstance->AddListener({this, &MathGamesController::OnGameExit});
  lobby->SetOuterExitButton(_exitButtonInstance);
  _exitButtonInstance->Show();
  co_await NextFrame();
  StartGameplayEvent(_activeModuleGame, _moduleData);
}

void MathGamesController::OnGameExit() {
  _exitButtonInstance->RemoveListener({this, &MathGamesController::OnGameExit});
  _exitButtonInstance->Hide();
  OnMusicGameEnds();
  ExitFromGameplayEvent(_activeModuleGame, _moduleData, GameParameterBuilder::Empty());
  ModuleGameAnalytics::InnerGameExit(_activeModuleGame);
  Sounds::Play("fx_tx_bye_bye");
}

void MathGamesController::OnMusicGameEnds() {
  auto whenGone = [this] {
    Assets::FreeUnused();
    UnloadGameplaySceneEvent(_activeModuleGame, _moduleData);
  };
  SceneLoader::UnloadSceneAsync(_activeModuleGame->SceneName(), {this, whenGone});
}

}  // namespace lumo::Educational
