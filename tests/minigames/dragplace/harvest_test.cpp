#include "minigames/dragplace/harvest.h"

#include "minigames/round_game_test.h"
#include "toolkit/scenery/reunion.h"

namespace lumo::DragPlace {

using Harvest = RoundGameTest;

TEST_F(Harvest, TheTractorTakesTheLoadAwayAndComesBackEmpty) {
  auto game = Open<MiniGame_SortSize_KW2>("Harvest");
  auto load = Ready(3);
  float parking = game->SC_ItemVehicle->Position().x;
  for (auto& vegetable : load) Place(vegetable);
  child.Wait(2.1f);
  for (auto& vegetable : load) EXPECT_GT(vegetable->Position().x, 17);
  auto next = Ready(3);
  child.Idle(2);
  EXPECT_NEAR(game->SC_ItemVehicle->Position().x, parking, 0.01);
  for (auto& vegetable : load) EXPECT_FALSE(vegetable->object->IsActive());
  EXPECT_NE(next[0]->SR_Body->sprite, load[0]->SR_Body->sprite);
}

TEST_F(Harvest, AtThePartyTheVegetablesHaveTheSizesThatWereSorted) {
  Open<MiniGame_SortSize_KW2>("Harvest");
  for (int round = 0; round < 5; ++round)
    for (auto& vegetable : Ready(3)) Place(vegetable);
  ASSERT_TRUE(child.IdleUntil([&] { return wins == 1; }));
  child.Idle(5);
  const auto places = FindFirst<Reunion>()->places;
  ASSERT_GE(places.size(), 3u);
  for (size_t i = 0; i + 2 < places.size(); i += 3) {
    auto sizeOf = [&](size_t k) { return places[i + k]->GetInChildren<SpriteRenderer>()->WorldBounds().height; };
    EXPECT_GT(sizeOf(1), 1.3f * sizeOf(0));
    EXPECT_GT(sizeOf(2), 1.3f * sizeOf(1));
  }
}

}  // namespace lumo::DragPlace
