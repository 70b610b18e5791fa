#include "hosted.h"

#include <gtest/gtest.h>

#include "educational/framework/drag_items.h"
#include "educational/framework/lobby/module_controller.h"
#include "play/child.h"
#include "play/looks.h"

namespace lumo::Educational {

static std::optional<Move> Hint() {
  Ref<EducationalGames_GameBase> game = RunningGame();
  return game && game->IsRoundOpen() ? game->NextMove() : std::nullopt;
}

// A hint may be known before the thing that it points at has come.
static bool CanTouch(Vec2 point) { return static_cast<bool>(Query::At(point)); }

Ref<EducationalGamesLobby> OpenLobby(lumo::Player& child, const std::string& lobby) {
  if (!FindFirst<ManagerSounds>()) Copy(FindTemplate("Sounds"));
  const std::string scene = lobby + "Lobby";
  if (Scenes::IsLoaded(scene)) {  // two lobbies at once would take each other's touches
    SceneOperation leave = Scenes::Unload(scene);
    child.WaitUntil([&] { return leave.IsDone(); });
  }
  EXPECT_TRUE(child.LoadScene(scene));
  child.Step(3);
  return FindFirst<EducationalGamesLobby>();
}

bool FollowHint(lumo::Player& child) {
  auto hint = Hint();
  if (!hint || !CanTouch(Vec2(hint->from))) return false;
  hint->to ? child.Drag(Vec2(hint->from), Vec2(*hint->to)) : child.Tap(Vec2(hint->from));
  return true;
}

void DropBeside(lumo::Player& child) {
  auto hint = Hint();
  if (hint && hint->to) child.Drag(Vec2(hint->from), Vec2(hint->from) + Vec2(0.8f, 0));
}

bool WaitForRound(lumo::Player& child) {
  return child.WaitUntil([] {
    auto hint = Hint();
    return hint && CanTouch(Vec2(hint->from));
  });
}

static bool IsPraised() {
  return std::ranges::any_of(Audio::Playing(),
                             [](auto& voice) { return voice->Clip()->kind == "praise" && voice->HasBegun(); });
}

float SecondsUntilPraise(lumo::Player& child) {
  constexpr float kStep = 0.05f, kBetweenMoves = 0.4f, kPatience = 30;
  float seconds = kBetweenMoves;
  for (; !IsPraised() && seconds < kPatience; seconds += kStep) {
    if (seconds >= kBetweenMoves && FollowHint(child)) seconds = 0;
    child.Wait(kStep);
  }
  return seconds;
}

bool PlayToTheEnd(lumo::Player& child) {
  Ref<EducationalGames_GameBase> game = RunningGame();
  for (int move = 0; move < 1000 && game && RunningGame() == game; ++move) {
    FollowHint(child);
    child.Wait(0.4f);
  }
  return game && RunningGame() != game && !FindFirst<EducationalGamesLobby>()->ShowsButtons();
}

LOOKS(DraggableItemBase, [](auto& item) { return item.ItemID == kUnsetID ? "" : item.ItemID; })
LOOKS(DragTargetItemBase, [](auto& target) { return target.ItemID == kUnsetID ? "" : target.ItemID; })

// ---- every hosted game of the catalogue is played, and pictured, like any other

static void WalkToGame(Child& child) {
  TapButtonOf(child, child.game.hosted);
  child.IdleUntil([] { return static_cast<bool>(RunningGame()); });
}

static void MoveAsHinted(Child& child) {
  if (FollowHint(child)) child.Idle(0.4f);
}

static void WatchForTheEnd(Child& child) {
  if (!RunningGame()) throw std::runtime_error("the guide doesn't arrive at " + child.game.hosted);
  RunningGame()->onComplete.Add([&child] { child.Done(); });
}

HOW_TO_PLAY(MathGamesController,
            {.hosted = HostedGames, .open = WalkToGame, .move = MoveAsHinted, .watch = WatchForTheEnd})

}  // namespace lumo::Educational
