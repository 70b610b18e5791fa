#pragma once

#include "framework/core/game_controller_base.h"
#include "toolkit/catalogue/module_grid_panel.h"

// The way into a ride: its page in the lobby, where the child also picks what the balloons carry, and its controller.

namespace lumo::BalloonAdventure {

class GameController;
class ModifiedBalloonSystem;

enum class GamePlayType { letters, numbers, shapes, colors };

// A ride of the catalogue; its scene is the level.
class DataBallonGames : public ModuleGameData {
  FIELDS(ModuleGameData, vehicleID)
  std::string vehicleID;  // a template; the classic level has none
  Ref<SceneObject> LoadVehicle() const { return vehicleID.empty() ? nullptr : FindTemplate(vehicleID); }
};

class BalloonModuleData : public ModuleStartData {
 public:
  BalloonModuleData(Ref<ModuleGameData> game, Ref<ModuleData> module, Vec3 clickPosition, GamePlayType gamePlayType);
  std::string Category() const { return std::string(EnumName(_gamePlayType)); }

 private:
  GamePlayType _gamePlayType;
};

class ItemGridBalloonLobby : public ModuleGridPanelBaseOf<ModuleViewStartData, BalloonModuleData> {
 public:
  struct CategoryIcons {
    Ref<Sprite> spriteDefault, spriteSelected;
    GamePlayType gamePlayType = GamePlayType::letters;
    Ref<Image> Image_Category;
    RECORD(spriteDefault, spriteSelected, gamePlayType, Image_Category)
  };
  FIELDS(ModuleGridPanelBase, activeGamePlayType, arrayCategoryIcons)
  METHODS(ModuleGridPanelBase, SelectCategory)

  void SelectCategory(GamePlayType gamePlayType);
  void OnStartGameButtonClick(Ref<ModuleGameGridIcon> icon) override;
  void OnEnable() override { ShowCategory(); }

 private:
  void ShowCategory();
  GamePlayType activeGamePlayType = GamePlayType::letters;
  std::vector<CategoryIcons> arrayCategoryIcons;
};

class BalloonController : public GameControllerBaseOf<BalloonModuleData> {
  FIELDS(GameControllerBase, sceneName, _modifiedBalloonSystem, _gameController)
  METHODS(GameControllerBase, OnGameExit)
  void StartModuleGameplay(const std::shared_ptr<BalloonModuleData>& start) override;
  void OnGameExit();

 private:
  Routine LoadBalloonAdventure(std::string category);
  Ref<ModifiedBalloonSystem> LoadModifiedBalloonSystem() const;
  void OnFinish();
  void OnFailed();
  void LoadGridLobby();
  void UnLoadLevel();
  void OnUnloaded();

  std::string sceneName;
  std::string _modifiedBalloonSystem;  // a template
  Ref<GameController> _gameController;
};

}  // namespace lumo::BalloonAdventure
