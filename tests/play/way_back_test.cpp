#include <gtest/gtest.h>

#include "engine/draw/surface.h"
#include "engine/player/looking.h"
#include "engine/window/display.h"
#include "game_list.h"
#include "visitor.h"

namespace lumo {
namespace {

// Looks at every frame between a game and the lobby.
class LeavingChild : public Child {
 public:
  LeavingChild() : Child(WithDrawing(320, 180)) { drawsEveryFrame = false; }

  void Leave() {
    const HowToPlay how = RulesFor(game, true);
    drawsEveryFrame = true;
    for (int tries = 0; tries < 10 && !IsInGridLobby(); ++tries) {
      how.leave(*this);
      IdleUntil(IsInGridLobby, 1);
    }
  }

  void PassFrame(double seconds) override {
    Child::PassFrame(seconds);
    if (drawsEveryFrame && IsScreenBlack()) ++blackFrames;
  }

  int blackFrames = 0;

 private:
  static bool IsScreenBlack() {
    Display::Get()->BeginFrame();
    const Pixels row = ReadBound(0, Screen::Height() / 2, Screen::Width(), 1);
    for (int x = 0; x < row.width; ++x)
      if (row.ColorAt(x, 0) != Color::Black) return false;
    return true;
  }
};

TEST(WayBackTest, TheScreenIsNeverBlackBetweenAGameAndTheLobby) {
  std::set<std::string> families;
  for (const ListedGame& game : ListGames()) {
    if (!families.insert(game.controller).second) continue;
    SCOPED_TRACE(game.tile);
    LeavingChild child;
    child.game = game;
    ASSERT_TRUE(OpenAlone(child, game.tile));
    child.Idle(0.5f);
    child.Leave();
    EXPECT_TRUE(IsInGridLobby());
    EXPECT_EQ(child.blackFrames, 0);
  }
}

}  // namespace
}  // namespace lumo
