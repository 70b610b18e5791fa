#include <gtest/gtest.h>

#include "helpful_child.h"

// Two children play every game: one does what the hint hand shows until the game is won, the other taps and drags
// wildly.

namespace lumo {

class EveryGame : public testing::TestWithParam<const char*> {
 protected:
  EveryGame() {
    EXPECT_TRUE(player.LoadScene("Stage"));
    EXPECT_TRUE(player.LoadScene(GetParam()));
    FindFirst<MiniGameBase>(true)->CallBack_OnGameEnd.Add([this](std::string how) { won = won || how == "Win"; });
  }
  void ExpectNoErrors() {
    EXPECT_TRUE(player.errors.empty()) << player.errors[0];
    EXPECT_TRUE(player.warnings.empty()) << player.warnings[0];
  }
  Player player;
  bool won = false;
};

TEST_P(EveryGame, IsWonByAHelpfulChild) {
  constexpr double patience = 600;  // seconds of game time
  while (!won && Time::Now() < patience) PlayHelpfully(player);
  EXPECT_TRUE(won);
  ExpectNoErrors();
}

TEST_P(EveryGame, StandsAWildChild) {
  player.PlayWildly(120);
  if (!won) {
    double end = Time::Now() + 600;
    while (!won && Time::Now() < end) PlayHelpfully(player);
    EXPECT_TRUE(won) << "it got stuck";
  }
  ExpectNoErrors();
}

INSTANTIATE_TEST_SUITE_P(MiniGames, EveryGame,
                         testing::Values("BoxColors", "SumGame", "FridgeGame", "MagicBox", "SocksGame"),
                         [](const auto& game) { return std::string(game.param); });

}  // namespace lumo
