#include "minigames/dragplace/healthy_or_junk.h"

#include "framework/ui/audio/manager_sounds.h"
#include "minigames/round_game_test.h"

namespace lumo::DragPlace {

using HealthyOrJunk = RoundGameTest;

TEST_F(HealthyOrJunk, AQuickChildIsPraisedAndNotAskedAfterwards) {
  auto game = Open<MiniGame_HealthyOrJunk>("HealthyOrJunk");
  auto food = Ready(1).front();
  child.sounds.clear();
  Place(food);
  child.Idle(3);
  EXPECT_FALSE(child.Heard("fx_tx_is_it_healthy"));
  auto praises = {"good_job", "great", "nice", "smart", "well_done", "wow"};
  EXPECT_TRUE(std::ranges::any_of(praises, [&](std::string praise) { return child.Heard("fx_tx_" + praise); }));
}

TEST_F(HealthyOrJunk, EachBowlHasRoomForAllFoodsOfItsKind) {
  auto game = Open<MiniGame_HealthyOrJunk>("HealthyOrJunk");
  for (auto& bowl : game->arrayIslands) {
    auto isOfItsKind = [&](auto& food) { return food->objectID == bowl->placeID; };
    EXPECT_LE(std::ranges::count_if(game->arrayItemProducts, isOfItsKind), std::ssize(bowl->arraySeats));
  }
}

}  // namespace lumo::DragPlace
