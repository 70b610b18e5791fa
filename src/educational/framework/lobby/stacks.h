#pragma once

#include "toolkit/education/lobby_data.h"

// Where the child chooses a game: pieces of scenery in a row, each with a few buttons.
namespace lumo::Educational {

class EducationalGamesLobbyButton : public Component {
  FIELDS(Component, _gameNameText, _thumbnailImage)
  METHODS(Component, Trigger_ButtonClick_OnClick)
  Event<Ref<EducationalGamesLobbyButton>> onClick;
  int gameID = 0;  // its place in the lobby's list

  void SetData(std::shared_ptr<LobbyData> gameData);  // none hides it
  const std::shared_ptr<LobbyData>& Game() const { return _gameData; }
  void Trigger_ButtonClick_OnClick() { onClick(this); }

 private:
  Ref<Label> _gameNameText;  // may be missing
  Ref<Image> _thumbnailImage;
  std::shared_ptr<LobbyData> _gameData;
};

struct LobbySegmentVisual {
  Ref<SceneObject> Obj;
  std::string ID;
  RECORD(Obj, ID)
};

class LobbyGamesStack : public Component {
  FIELDS(Component, ItemsPerStack, _visualVersionsList, _canvas, _gameButtonsList)
  int ItemsPerStack = 4;
  std::vector<Ref<EducationalGamesLobbyButton>> ActiveGamesList;
  Event<Ref<EducationalGamesLobbyButton>> OnGameClickedEvent;

  // Without an id it takes any of its looks.
  void SetData(const std::vector<std::shared_ptr<LobbyData>>& gamesList, int startingID, const std::string& visualsID);

 private:
  void ShowVisual(const std::string& visualsID);
  void OnGameClicked(Ref<EducationalGamesLobbyButton> game) { OnGameClickedEvent(game); }

  std::vector<LobbySegmentVisual> _visualVersionsList;
  Ref<SortingGroup> _canvas;
  std::vector<Ref<EducationalGamesLobbyButton>> _gameButtonsList;
};

}  // namespace lumo::Educational
