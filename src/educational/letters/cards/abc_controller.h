#pragma once

#include "educational/letters/cards/data_content.h"
#include "framework/core/game_controller_base.h"

namespace lumo::Educational::Letters {

// Each tile of the module opens the card lobby with one category, or the tracing lobby.
class ABCController : public GameControllerBaseOf<ModuleStartData> {
  FIELDS(GameControllerBase, _arrayABCGameData, _sceneName_Tracing, _sceneName_ABC, _dataContent)
  struct ABCGameData {
    std::string dataGames;  // by name: a build may lack some of the games
    CategoryType categoryType = CategoryType::LETTERS;
    RECORD(dataGames, categoryType)
  };
  void StartModuleGameplay(const std::shared_ptr<ModuleStartData>& moduleStartData) override;

 private:
  void LoadGame();
  void OnLoaded();
  void StartCards();
  void OnGameExit();
  void OnUnloaded();
  const std::string& SceneName() const { return _category == CategoryType::NONE ? _sceneName_Tracing : _sceneName_ABC; }

  std::vector<ABCGameData> _arrayABCGameData;
  std::string _sceneName_Tracing = "Tracing", _sceneName_ABC = "ABC_OLD";
  Ref<DataContent> _dataContent;
  CategoryType _category = CategoryType::LETTERS;
};

}  // namespace lumo::Educational::Letters
