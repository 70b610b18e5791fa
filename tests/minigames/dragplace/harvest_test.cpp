#include "minigames/dragplace/harvest.h"

#include "minigames/round_game_test.h"

namespace lumo::DragPlace {

using Harvest = RoundGameTest;

TEST_F(Harvest, TheTractorTakesTheLoadAwayAndComesBackEmpty) {
  auto game = Open<MiniGame_SortSize_KW2>("Harvest");
  auto load = Ready(3);
  float parking = game->SC_ItemVehicle->Position().x;
  for (auto& vegetable : load) Place(vegetable);
  child.Wait(2.4f);
  for (auto& vegetable : load) EXPECT_GT(vegetable->Position().x, 17);
  auto next = Ready(3);
  child.Idle(2);
  EXPECT_NEAR(game->SC_ItemVehicle->Position().x, parking, 0.01);
  for (auto& vegetable : load) EXPECT_FALSE(vegetable->object->IsActive());
  EXPECT_NE(next[0]->SR_Body->sprite, load[0]->SR_Body->sprite);
}

}  // namespace lumo::DragPlace
