/*
 * Checks how boarding children, departures and stars hang together in the bus game. Both tests
 * count the Out messages that the bus sends through CallBack and compare them with AddedCount: one
 * departure for two children together, and five departures for six stars in a whole game.
 */
#include "minigames/story/bus_game.h"

#include "minigames/round_game_test.h"

namespace lumo::Story {

using BusTest = RoundGameTest;

TEST_F(BusTest, ChildrenWhoLandTogetherMakeOneDeparture) {
  auto game = Open<MiniGame_Bus>("Bus");
  ASSERT_TRUE(child.IdleUntil([&] { return game->NextPassenger() != nullptr; }));
  auto waiting = game->Waiting();
  // The first two match the bus and the rest are green. Should the bus itself be green, the third
  // turns red, so waiting[2] never matches.
  for (size_t i = 0; i < waiting.size(); ++i) waiting[i]->objectID = i < 2 ? game->SC_Bus->placeID : "green";
  if (game->SC_Bus->placeID == "green") waiting[2]->objectID = "red";
  int departures = 0;
  game->SC_Bus->CallBack.Add([&](std::string message, Ref<ItemPlaceBase>) { departures += message == "Out"; });
  for (auto& passenger : waiting) child.Drag(passenger->Position() + Vec3{0, 1}, game->SC_Bus->Position(), 0.05f);
  child.Idle(12);
  EXPECT_EQ(departures, 1);
  EXPECT_EQ(game->SC_ProgressIndicator->AddedCount(), 1);
  EXPECT_EQ(game->Waiting().back(), waiting[2]) << "another colour stays behind";
}

TEST_F(BusTest, NobodyWaitsAnyMoreOnceAllStarsAreLit) {
  for (uint64_t play = 1; play <= 4; ++play) {
    Random::SetRunSeed(play);
    // The fixture adds up wins over all plays, while takeTheNext stops at exactly 1, so each play
    // starts from 0.
    wins = 0;
    auto game = Open<MiniGame_Bus>("Bus");
    int departures = 0;
    game->SC_Bus->CallBack.Add([&](std::string message, Ref<ItemPlaceBase>) { departures += message == "Out"; });
    // This is the polled condition as well as the player: each poll drags the next child that is
    // ready, then reports whether the game is won.
    auto takeTheNext = [&] {
      auto passenger = game->NextPassenger();
      if (passenger && passenger->state == ItemDrag::kReady)
        child.Drag(passenger->Position() + Vec3{0, 1}, game->SC_Bus->Position() + Vec3{0, 2}, 0.05f);
      return wins == 1;
    };
    ASSERT_TRUE(child.IdleUntil(takeTheNext, 300));
    EXPECT_EQ(game->SC_ProgressIndicator->AddedCount(), 6);
    EXPECT_EQ(departures, 5) << "the last bus is on its way";
  }
}

}  // namespace lumo::Story
