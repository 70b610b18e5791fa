#include "puzzles/framework/puzzle_controller.h"

#include "framework/core/analytics/module_game_analytics.h"
#include "framework/core/manager_time.h"
#include "framework/core/scene_loader.h"
#include "framework/ui/audio/manager_sounds.h"
#include "puzzles/framework/map_controller.h"
#include "puzzles/framework/puzzle_map.h"

namespace lumo::Puzzles {

REGISTER_TYPE(RoreDiziroController)
REGISTER_TYPE(AnimalsController)
REGISTER_TYPE(PuzzleEditorRunner)

void RoreDiziroController::StartModuleGameplay(const std::shared_ptr<ModuleStartData>& moduleStartData) {
  _activeModuleGame = moduleStartData->ModuleGame();
  ManagerTime::Delay(_loadGameDelay, this, {this, &RoreDiziroController::LoadPuzzle});
}

void RoreDiziroController::LoadPuzzle() {
  SceneLoader::LoadScene(_activeModuleGame->SceneName(), LoadSceneMode::Additive,
                         {this, [this] { StartRoutine(OpenMap()); }},
                         {this, [this] { TakeUnloadEvent()(); }});  // the lobby takes over again
}

// They are large, and the scene doesn't name them.
static void WantPicturesOfItems() {
  for (auto& item : MapController::Instance->arrayObjectTemplates)
    for (auto& layer : {item->picture->regions.at(0).sprite, item->picture->details}) WantPicturesOf(layer.Get());
}

Routine RoreDiziroController::OpenMap() {
  FinishLoadingSceneEvent.Raise(_activeModuleGame, _moduleData);
  ModuleGameAnalytics::InnerGameClick(_activeModuleGame);
  WantPicturesOfItems();
  co_await Until(ArePicturesThere);
  Ref<PuzzleMap> map = FindFirst<PuzzleMap>(true);
  PuzzleMap::EndPuzzleGameEvent = {this, &RoreDiziroController::OnMinGameEnd};
  _exitButtonInstance = Copy(_exitButtonTemplate, map->transform);
  map->Init(_activeModuleGame, _moduleData, _exitButtonInstance);
  _exitButtonInstance->Show();
  do co_await NextFrame();
  while (!map->AreItemsOut());
  StartGameplayEvent.Raise(_activeModuleGame, _moduleData);
}

void RoreDiziroController::OnMinGameEnd() {
  _exitButtonInstance->Hide();
  UnLoadLevel();
  ManagerSounds::PlayEffect("fx_tx_bye_bye");
  ExitFromGameplayEvent.Raise(_activeModuleGame, _moduleData, GameParameterBuilder::Empty());
  ModuleGameAnalytics::InnerGameExit(_activeModuleGame);
}

void RoreDiziroController::UnLoadLevel() {
  auto whenGone = [this] {
    Assets::FreeUnused();
    UnloadGameplaySceneEvent.Raise(_activeModuleGame, _moduleData);
  };
  SceneLoader::UnloadSceneAsync(_activeModuleGame->SceneName(), {this, whenGone});
}

void PuzzleEditorRunner::OnFirstFrame() {
  if (FindFirst<GameControllerBase>(true)) return;
  Log::Info("Starting Puzzle From Scene " + object->scene()->name);
  Ref<PuzzleMap> map = FindFirst<PuzzleMap>(true);
  if (!map) return Log::Error("Puzzle is Null");
  map->Init(_moduleGame, _moduleData, _abstractExitButton);
}

}  // namespace lumo::Puzzles
