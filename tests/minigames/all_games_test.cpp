#include <gtest/gtest.h>

#include "engine/player/player.h"
#include "minigames/care/socks_game.h"
#include "minigames/dragplace/magic_box.h"
#include "toolkit/mini_game_base.h"

// Two children play every game: one does what the hint hand shows until the game is won, the other taps and drags wildly.

namespace lumo {

struct GameScene {
  const char* scene;
  void (*help)(Player&);  // for games whose hints come in another way than by the hand
};
std::ostream& operator<<(std::ostream& out, const GameScene& game) { return out << game.scene; }

static void DoWhatTheHandShows(Player& player) {
  Ref<ChildHelper> hand = MiniGameBase::childHelper;
  auto hint = hand ? hand->ShownHint() : std::nullopt;
  if (!hint) return player.Step(10);
  if (Distance(hint->from, hint->to) < 0.1f) return player.Tap(Vec2(hint->from));
  player.Drag(Vec2(hint->from), Vec2(hint->to));
}

static void TapTheBoxThatRattles(Player& player) {
  Ref<MiniGame_Magicbox> game = FindFirst<MiniGame_Magicbox>();
  bool rattles = game && game->itemMagicBox->state == ItemBox_Magicbox::kShaking;
  if (rattles) return player.Tap(Vec2(game->itemMagicBox->Position()) + Vec2{0, 1.5f});
  player.Step(10);
}

static void FindPairsOfSocks(Player& player) {
  Ref<MiniGame_Socks> game = FindFirst<MiniGame_Socks>();
  if (!game) return player.Step(10);
  if (Ref<SceneObject> play = FindObject("Play")) return player.Tap(Vec2(play->transform->Position()));
  std::vector<Ref<ItemProduct_Sock>> socks;
  for (auto& sock : FindAll<ItemProduct_Sock>())
    if (sock->state == ItemProduct_Sock::kTappable) socks.push_back(sock);
  for (auto& sock : socks) {
    if (sock == socks.at(0) || sock->SR_Body->sprite != socks[0]->SR_Body->sprite) continue;
    player.Tap(socks[0]->TR_PointCenter);
    player.Tap(sock->TR_PointCenter);
    break;
  }
  player.Step(30);
}

const GameScene kGames[] = {
    {"BoxColors", DoWhatTheHandShows},     {"SumGame", DoWhatTheHandShows}, {"FridgeGame", DoWhatTheHandShows},
    {"MagicBox", TapTheBoxThatRattles},    {"SocksGame", FindPairsOfSocks},
};

class EveryGame : public testing::TestWithParam<GameScene> {
 protected:
  EveryGame() {
    EXPECT_TRUE(player.LoadScene("Stage"));
    EXPECT_TRUE(player.LoadScene(GetParam().scene));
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
  while (!won && Time::Now() < patience) GetParam().help(player);
  EXPECT_TRUE(won);
  ExpectNoErrors();
}

TEST_P(EveryGame, StandsAWildChild) {
  player.PlayWildly(120);
  if (!won) {
    double end = Time::Now() + 600;
    while (!won && Time::Now() < end) GetParam().help(player);
    EXPECT_TRUE(won) << "it got stuck";
  }
  ExpectNoErrors();
}

INSTANTIATE_TEST_SUITE_P(MiniGames, EveryGame, testing::ValuesIn(kGames),
                         [](const auto& game) { return std::string(game.param.scene); });

}  // namespace lumo
