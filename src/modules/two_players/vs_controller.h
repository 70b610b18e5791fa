#pragma once

#include "framework/core/game_controller_base.h"

namespace lumo::TwoPlayers {

struct DataVSGameAssociator {
  Ref<ModuleGameData> vsGames;
  std::string sceneName;
  RECORD(vsGames, sceneName)
};

// Loads the scene of the tapped game for two, and unloads it when the children leave.
class VSGameController : public GameControllerBaseOf<ModuleStartData> {
  FIELDS(GameControllerBase, _arrayVSGameData)
  void StartModuleGameplay(const std::shared_ptr<ModuleStartData>& moduleStartData) override;

 private:
  const DataVSGameAssociator* GetCategory(const Ref<ModuleGameData>& game) const;
  void LoadGame();
  Routine OnGameLoaded();
  void OnGameExit(GameParameterBuilder parameters);

  std::vector<DataVSGameAssociator> _arrayVSGameData;
  const DataVSGameAssociator* currentVSGame = nullptr;
};

// The menu of games that were opened without a lobby.
class TempSceneManager : public Component {
  METHODS(Component, LoadScene)
  void LoadScene(std::string name) { Scenes::LoadAlone(name); }
  void OnWake() override { Device::SetScreenOrientation(Orientation::Portrait); }
};

}  // namespace lumo::TwoPlayers
