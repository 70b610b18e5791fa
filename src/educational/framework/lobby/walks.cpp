#include "educational/framework/lobby/walks.h"

#include "engine/player/hosts.h"

namespace lumo::Educational {

std::vector<std::string> HostedGames() {
  std::vector<std::string> names;
  for (auto& lobby : FindAll<EducationalGamesLobby>())
    for (auto& button : lobby->Buttons()) names.push_back(button->Game()->GameName);
  return names;
}

Ref<EducationalGames_GameBase> RunningGame() {
  Ref<EducationalGamesLobby> lobby = FindFirst<EducationalGamesLobby>();
  return lobby ? lobby->RunningGame() : nullptr;
}

void TapButtonOf(lumo::Player& child, const std::string& game) {
  for (auto& button : FindFirst<EducationalGamesLobby>()->Buttons()) {
    if (button->Game()->GameName != game) continue;
    Ref<Transform> row = button->GetInParents<ScrollView>()->content;
    row->SetPosition(row->Position() - Vec3(std::max(button->Position().x, 0.0f), 0));
    child.Wait(0.6f);  // the row comes to rest
    return child.Tap(button);
  }
  throw std::runtime_error("the lobby has no game " + game);
}

static bool WalkTo(lumo::Player& child, const std::string& game) {
  TapButtonOf(child, game);
  return child.WaitUntil([] { return static_cast<bool>(RunningGame()); });
}

[[maybe_unused]] static const bool isKnownToTheBench = (gameHost = {HostedGames, WalkTo}, true);

}  // namespace lumo::Educational
