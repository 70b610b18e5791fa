#include "colouring/controller/module_controller.h"

#include "framework/core/analytics/module_game_analytics.h"
#include "framework/core/scene_loader.h"
#include "framework/ui/audio/manager_sounds.h"
#include "framework/ui/screen/safe_area.h"

namespace lumo::Colouring {

REGISTER_TYPE(ColoringGameController)

void ColoringGameController::StartModuleGameplay(const std::shared_ptr<ModuleStartData>& moduleStartData) {
  NotchPopup::Show();
  _activeModuleGame = moduleStartData->ModuleGame();
  FinishLoadingSceneEvent(_activeModuleGame, _moduleData);
  ModuleGameAnalytics::InnerGameClick(_activeModuleGame);
  StartRoutine(LoadColoringGame());
}

Routine ColoringGameController::LoadColoringGame() {
  co_await Seconds(_loadGameDelay);
  const auto entry = std::ranges::find(_arrayColoringCategoryData, _activeModuleGame, &ColoringCategoryData::dataGames);
  const Ref<ColoringController> screen = FindFirst<ColoringController>();
  if (entry == _arrayColoringCategoryData.end() || !screen) {
    Log::Error("The colouring scene has no game " + _activeModuleGame->DisplayName());
    co_return OnGameExit();
  }
  _activeDataColoringCategory = entry->categoryData;
  if (_activeDataColoringCategory) co_await _activeDataColoringCategory->LoadThumbnails();
  screen->GameEndEvent.Add(this, &ColoringGameController::OnGameExit);
  _exitButtonInstance = Copy(_exitButtonTemplate, screen->transform);
  screen->Initialize(_activeModuleGame, _moduleData);
  screen->StartGame(entry->gamePlayMode, _activeDataColoringCategory, _exitButtonInstance);
  StartGameplayEvent(_activeModuleGame, _moduleData);
}

void ColoringGameController::OnGameExit() {
  if (_exitButtonInstance) _exitButtonInstance->Hide();
  SceneLoader::UnloadSceneAsync(object->scene()->name,
                                Callback<>::EvenAfter(this, &ColoringGameController::OnUnloaded));
  ExitFromGameplayEvent(_activeModuleGame, _moduleData, GameParameterBuilder::Empty());
  ModuleGameAnalytics::InnerGameExit(_activeModuleGame);
  if (_activeDataColoringCategory) _activeDataColoringCategory->UnloadThumbnails();
  ManagerSounds::StopSound(kPaintingSound);
  NotchPopup::Hide();
}

void ColoringGameController::OnUnloaded() {
  UnloadGameplaySceneEvent(_activeModuleGame, _moduleData);
  Assets::FreeUnused();
}

void ColoringGameController::OnAppPause(bool) { ManagerSounds::StopSound(kPaintingSound); }

}  // namespace lumo::Colouring
