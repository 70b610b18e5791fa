#pragma once

#include "colouring/controller/game_screen.h"
#include "framework/core/game_controller_base.h"

namespace lumo::Colouring {

// Starts the game screen in the mode of the tapped tile. All of the module is one scene, which it unloads at the end.
class ColoringGameController : public GameControllerBaseOf<ModuleStartData> {
  FIELDS(GameControllerBase, _arrayColoringCategoryData)
  struct ColoringCategoryData {
    Ref<ModuleGameData> dataGames;
    Ref<DataColoringCategory> categoryData;  // none for a blank sheet
    GamePlayMode gamePlayMode = GamePlayMode::MULTI_LAYER_PAINTING;
    RECORD(dataGames, categoryData, gamePlayMode)
  };

  void StartModuleGameplay(const std::shared_ptr<ModuleStartData>& moduleStartData) override;
  void OnAppPause(bool paused) override;

 private:
  Routine LoadColoringGame();
  void OnGameExit();
  void OnUnloaded();

  std::vector<ColoringCategoryData> _arrayColoringCategoryData;
  Ref<DataColoringCategory> _activeDataColoringCategory;
};

}  // namespace lumo::Colouring
