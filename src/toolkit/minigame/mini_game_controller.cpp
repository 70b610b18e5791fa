#include "toolkit/minigame/mini_game_controller.h"

#include "framework/core/analytics/crash_analytics_manager.h"
#include "framework/core/analytics/module_game_analytics.h"
#include "framework/core/scene_loader.h"
#include "framework/ui/audio/manager_sounds.h"
#include "framework/ui/popups/loader.h"

namespace lumo {

REGISTER_TYPE(MiniGameController)

static auto SameScene(const Ref<ModuleGameData>& game) {
  return [name = game->SceneName()](const Ref<ModuleGameData>& other) { return other->SceneName() == name; };
}

void MiniGameController::Initialize(const Ref<ModuleData>& moduleData,
                                    const Ref<AbstractExitButton>& abstractExitButton) {
  GameControllerBase::Initialize(moduleData, abstractExitButton);
  auto& games = moduleData->ModuleGameDataList();
  _arrayShuffledMiniGames.insert(_arrayShuffledMiniGames.begin(), games.begin(), games.end());
  Utils::Shuffle(_arrayShuffledMiniGames);
  UpdateMiniGameToPlayList(nullptr);
}

void MiniGameController::UpdateMiniGameToPlayList(const Ref<ModuleGameData>& game) {
  for (auto& known : _arrayShuffledMiniGames)
    if (std::ranges::none_of(_arrayMiniGamesToPlay, SameScene(known))) _arrayMiniGamesToPlay.push_back(known);
  if (!game) return;
  auto found = std::ranges::find_if(_arrayMiniGamesToPlay, SameScene(game));
  if (found != _arrayMiniGamesToPlay.end()) std::rotate(found, found + 1, _arrayMiniGamesToPlay.end());
}

void MiniGameController::RemovePlayedGame(const Ref<ModuleGameData>& game) {
  auto found = std::ranges::find_if(_arrayMiniGamesToPlay, SameScene(game));
  if (found != _arrayMiniGamesToPlay.end()) _arrayMiniGamesToPlay.erase(found);
  UpdateMiniGameToPlayList(game);
}

void MiniGameController::StartModuleGameplay(const std::shared_ptr<ModuleStartData>& moduleStartData) {
  _activeModuleGame = moduleStartData->ModuleGame();
  FinishLoadingSceneEvent.Raise(_activeModuleGame, _moduleData);
  ModuleGameAnalytics::GameStart(_activeModuleGame);
  SetMainCameraActive(true);
  SetEventSystemActive(false);
  _sceneFinish->CallBack_OnGameEnds.Set(this, &MiniGameController::OnFinishSceneEnds);
  StartRoutine(StartRequestedGame(_activeModuleGame));
}

Routine MiniGameController::StartRequestedGame(Ref<ModuleGameData> game) {
  co_await Seconds(_loadGameDelay);
  LoadMiniGame(game);
  _followGamesCount = 0;
}

void MiniGameController::LoadMiniGame(const Ref<ModuleGameData>& game) {
  _activeModuleGame = game;
  SceneLoader::LoadScene(game->SceneName(), LoadSceneMode::Additive,
                         {this, [this, game] { StartRoutine(BeginGame(game)); }},
                         {this, [this] { UnLoadLevel(true); }});  // the lobby takes over again
}

Routine MiniGameController::BeginGame(Ref<ModuleGameData> game) {
  _hasActiveLevel = true;
  SetMainCameraActive(false);
  SetEventSystemActive(false);
  co_await EndOfFrame();
  _activeMiniGame = FindFirst<MiniGameBase>(true);
  if (!_activeMiniGame) {
    const char* problem = "MiniGameBase not found in scene";
    Log::Error(problem);
    CrashAnalyticsManager::Log(problem);
    UnLoadLevel(true);
    co_return;
  }
  co_await _activeMiniGame->WaitForAssetPreload();
  co_await _activeMiniGame->StartMiniGame();
  _activeMiniGame->CallBack_OnGameEnd.Add(this, &MiniGameController::OnMinGameEnd);
  RemovePlayedGame(game);
  CreateExitButton();
  StartGameplayEvent.Raise(_activeModuleGame, _moduleData);
}

void MiniGameController::CreateExitButton() {
  _exitButtonInstance = Copy(_exitButtonTemplate, _activeMiniGame->transform);
  _exitButtonInstance->AddListener({this, &MiniGameController::OnGameExit});
  _exitButtonInstance->Show();
}

void MiniGameController::OnMinGameEnd(std::string action) {
  if (action == MiniGameBase::kBack) return LoadGridLobby();
  if (action != MiniGameBase::kWin) return;
  ModuleGameAnalytics::GameDone();
  _exitButtonInstance->Hide();
  _sceneFinish->Activate();
  std::string wins = "FinishCount_" + _activeModuleGame->SceneName();
  Preferences::SetInt(wins, Preferences::GetInt(wins) + 1);
}

void MiniGameController::OnFinishSceneEnds(bool fromExitButtonClick) {
  constexpr int mostFollowing = 3;  // counted before the next one starts: five games in a row
  if (fromExitButtonClick || _followGamesCount > mostFollowing) return LoadGridLobby();
  UnLoadLevel(false);
  _sceneFinish->Hide(0);
  LoadNextLevel();
}

Routine MiniGameController::PlayNextGame() {
  SetMainCameraActive(true);
  SetEventSystemActive(false);
  Loader::Show("TEXT_LOADING");
  if (_activeMiniGame) _activeMiniGame->DisableCamera();
  Ref<ModuleGameData> next = _arrayMiniGamesToPlay.at(0);
  co_await Until([this] { return !_hasActiveLevel; });
  LoadMiniGame(next);
  ModuleGameAnalytics::GameStart(_activeModuleGame);
  ++_followGamesCount;
}

void MiniGameController::LoadGridLobby() {
  SetMainCameraActive(true);  // the game's own one goes with it
  UnLoadLevel(true);
  ManagerSounds::PlayEffect("fx_tx_bye_bye");
  ExitFromGameplayEvent.Raise(_activeModuleGame, _moduleData, GameParameterBuilder::Empty());
  ModuleGameAnalytics::GameExit();
}

void MiniGameController::OnGameExit() {
  _exitButtonInstance->RemoveListener({this, &MiniGameController::OnGameExit});
  _exitButtonInstance->Hide();
  _followGamesCount = 0;
  LoadGridLobby();
}

void MiniGameController::UnLoadLevel(bool sendUnloadEvent) {
  if (_activeMiniGame) _activeMiniGame->RemoveGame();
  auto whenGone = [this, sendUnloadEvent] {
    Assets::FreeUnused();
    _hasActiveLevel = false;
    if (sendUnloadEvent) UnloadGameplaySceneEvent.Raise(_activeModuleGame, _moduleData);
  };
  SceneLoader::UnloadSceneAsync(_activeModuleGame->SceneName(), {this, whenGone});
}

}  // namespace lumo
