#pragma once

#include "framework/core/game_controller_base.h"
#include "toolkit/minigame/mini_game_base.h"
#include "toolkit/minigame/scene_finish.h"

namespace lumo {

// Plays a module of mini-games: the one that was tapped, then up to four more, each in a scene of its own.
class MiniGameController : public GameControllerBaseOf<ModuleStartData> {
  FIELDS(GameControllerBase, _sceneFinish)
  METHODS(GameControllerBase, Trigger_ButtonClick_Game_To_Map, LoadNextLevel)

  void Initialize(const Ref<ModuleData>& moduleData, const Ref<AbstractExitButton>& abstractExitButton) override;
  void StartModuleGameplay(const std::shared_ptr<ModuleStartData>& moduleStartData) override;

  void OnMinGameEnd(std::string action);
  void OnFinishSceneEnds(bool fromExitButtonClick);
  void OnGameExit();
  void LoadGridLobby();
  void Trigger_ButtonClick_Game_To_Map() { LoadGridLobby(); }
  void LoadNextLevel() { StartRoutine(PlayNextGame()); }

 private:
  Routine StartRequestedGame(Ref<ModuleGameData> game);
  void LoadMiniGame(const Ref<ModuleGameData>& game);
  Routine BeginGame(Ref<ModuleGameData> game);
  Routine PlayNextGame();
  void UnLoadLevel(bool sendUnloadEvent);
  void UpdateMiniGameToPlayList(const Ref<ModuleGameData>& game);
  void RemovePlayedGame(const Ref<ModuleGameData>& game);
  void CreateExitButton();

  Ref<MiniGameBase> _activeMiniGame;
  std::vector<Ref<ModuleGameData>> _arrayMiniGamesToPlay;  // the first comes next
  std::vector<Ref<ModuleGameData>> _arrayShuffledMiniGames;
  int _followGamesCount = 0;
  bool _hasActiveLevel = false;
  Ref<SceneFinish> _sceneFinish;
};

}  // namespace lumo
