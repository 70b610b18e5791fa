#include "hosted.h"

#include <gtest/gtest.h>

namespace lumo::Educational {

static Ref<EducationalGames_GameBase> RunningGame() {
  Ref<EducationalGamesLobby> lobby = FindFirst<EducationalGamesLobby>();
  return lobby ? lobby->RunningGame() : nullptr;
}

static std::optional<EducationalGamesHelper::Gesture> Hint() {
  Ref<EducationalGames_GameBase> game = RunningGame();
  if (!game) return {};
  return FindFirst<EducationalGamesHelper>()->Rehearse({game, &EducationalGames_GameBase::ShowHelper});
}

// A hint may be known before the thing that it points at has come.
static bool CanTouch(Vec2 point) { return static_cast<bool>(Query::At(point)); }

Ref<EducationalGamesLobby> OpenLobby(lumo::Player& child, const std::string& lobby) {
  if (!FindFirst<ManagerSounds>()) Copy(FindTemplate("Sounds"));
  EXPECT_TRUE(child.LoadScene(lobby + "Lobby"));
  child.Step(3);
  return FindFirst<EducationalGamesLobby>();
}

void TapButtonOf(lumo::Player& child, const std::string& game) {
  for (auto& button : FindFirst<EducationalGamesLobby>()->Buttons()) {
    if (button->Game()->GameName != game) continue;
    Ref<Transform> row = button->GetInParents<ScrollView>()->content;
    row->SetPosition(row->Position() - Vec3(std::max(button->Position().x, 0.0f), 0));
    child.Wait(0.6f);  // the row comes to rest
    return child.Tap(button);
  }
  ADD_FAILURE() << "the lobby has no game " << game;
}

bool FollowHint(lumo::Player& child) {
  auto hint = Hint();
  if (hint) hint->to ? child.Drag(hint->from, *hint->to) : child.Tap(hint->from);
  child.Wait(0.4f);
  return hint.has_value();
}

bool WaitForRound(lumo::Player& child) {
  return child.WaitUntil([] {
    auto hint = Hint();
    return hint && CanTouch(hint->from);
  });
}

bool PlayToTheEnd(lumo::Player& child) {
  Ref<EducationalGames_GameBase> game = RunningGame();
  for (int move = 0; move < 1000 && game && RunningGame() == game; ++move) FollowHint(child);
  return game && RunningGame() != game && !FindFirst<EducationalGamesLobby>()->ShowsButtons();
}

}  // namespace lumo::Educational
