#include "educational/letters/cards/abc_controller.h"

#include "educational/letters/cards/abc_game.h"
#include "framework/core/analytics/module_game_analytics.h"
#include "framework/core/scene_loader.h"
#include "toolkit/education/tracing_lobby_controller.h"

namespace lumo::Educational::Letters {

REGISTER_TYPE(ABCController)

void ABCController::StartModuleGameplay(const std::shared_ptr<ModuleStartData>& moduleStartData) {
  _activeModuleGame = moduleStartData->ModuleGame();
  CallLater(_loadGameDelay, {this, &ABCController::LoadGame});
}

void ABCController::LoadGame() {
  auto entry = std::ranges::find(_arrayABCGameData, _activeModuleGame->Name(), &ABCGameData::dataGames);
  if (entry == _arrayABCGameData.end()) {
    Log::Error("The alphabet module has no game " + _activeModuleGame->Name());
    return OnUnloaded();
  }
  _category = entry->categoryType;
  SceneLoader::LoadScene(SceneName(), LoadSceneMode::Additive, Callback<>(this, &ABCController::OnLoaded),
                         Callback<>(this, &ABCController::OnUnloaded));
}

void ABCController::OnLoaded() {
  FinishLoadingSceneEvent(_activeModuleGame, _moduleData);
  ModuleGameAnalytics::GameStart(_activeModuleGame);
  if (_category == CategoryType::NONE)
    FindFirst<TracingLobbyController>()->CallBack_ExitGame = {this, &ABCController::OnGameExit};
  else
    StartCards();
  StartGameplayEvent(_activeModuleGame, _moduleData);
}

void ABCController::StartCards() {
  _dataContent->Init();
  Ref<ABCGame> game = FindFirst<ABCGame>();
  _exitButtonInstance = Copy(_exitButtonTemplate, game->transform);
  _exitButtonInstance->AddListener({this, &ABCController::OnGameExit});
  game->StartGame(_dataContent->GetCategoryByType(_category), _exitButtonInstance);
}

void ABCController::OnGameExit() {
  if (!SceneLoader::IsSceneLoaded(SceneName())) return;
  if (_exitButtonInstance) _exitButtonInstance->Hide();
  SceneLoader::UnloadSceneAsync(SceneName(), {this, &ABCController::OnUnloaded});
  ModuleGameAnalytics::GameExit();
  ExitFromGameplayEvent(_activeModuleGame, _moduleData, GameParameterBuilder::Empty());
}

void ABCController::OnUnloaded() {
  Assets::FreeUnused();
  UnloadGameplaySceneEvent(_activeModuleGame, _moduleData);
}

}  // namespace lumo::Educational::Letters
