#include "educational/framework/lobby/stacks.h"

namespace lumo::Educational {

REGISTER_TYPE(EducationalGamesLobbyButton)
REGISTER_TYPE(LobbyGamesStack)

void EducationalGamesLobbyButton::SetData(std::shared_ptr<LobbyData> gameData) {
  _gameData = std::move(gameData);
  SetActive(_gameData != nullptr);
  if (!_gameData) return;
  if (_gameNameText) _gameNameText->text = _gameData->GameName;
  _thumbnailImage->sprite = _gameData->ThumbnailSprite;
}

void LobbyGamesStack::SetData(const std::vector<std::shared_ptr<LobbyData>>& gamesList, int startingID,
                              const std::string& visualsID) {
  if (_canvas) _canvas->order = -startingID;  // behind those before it
  ShowVisual(visualsID);
  ActiveGamesList.clear();
  for (size_t i = 0; i < _gameButtonsList.size(); ++i) {
    const Ref<EducationalGamesLobbyButton>& button = _gameButtonsList[i];
    button->SetData(i < gamesList.size() ? gamesList[i] : nullptr);
    if (!button->Game()) continue;
    button->gameID = startingID + static_cast<int>(i);
    button->onClick.Set(this, &LobbyGamesStack::OnGameClicked);
    ActiveGamesList.push_back(button);
  }
}

void LobbyGamesStack::ShowVisual(const std::string& visualsID) {
  if (_visualVersionsList.empty()) return;
  std::string chosen = visualsID.empty() ? Random::Element(_visualVersionsList).ID : visualsID;
  if (std::ranges::count(_visualVersionsList, chosen, &LobbySegmentVisual::ID) == 0)
    Log::Error("A stack of games has no look \"" + chosen + "\"");
  for (auto& version : _visualVersionsList) version.Obj->SetActive(version.ID == chosen);
}

}  // namespace lumo::Educational
