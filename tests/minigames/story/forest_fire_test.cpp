/*
 * Plays four stretches of land, putting the fires out before the animals board on one and after
 * them on the next. The truck asks for an animal through placeID, and Land changes once both jobs
 * are done. Afterwards the camera must be back at 0 with no fire left.
 */
#include "minigames/story/forest_fire.h"

#include "minigames/round_game_test.h"

namespace lumo::Story {

using ForestFireTest = RoundGameTest;

TEST_F(ForestFireTest, TheTruckDrivesOnWhenAnimalsAndFiresAreDoneInEitherOrder) {
  auto game = Open<MiniGame_ForestFire>("ForestFire");
  auto truck = game->SC_Traktor;
  auto isAsking = [&] { return !truck->placeID.empty(); };
  auto putOutFires = [&] {
    for (auto& fire : game->Land()->FiresToTap()) child.Tap(fire);
  };
  for (bool firesFirst : {true, false, true, false}) {
    ASSERT_TRUE(child.IdleUntil(isAsking, 60));
    child.sounds.clear();
    auto land = game->Land();
    EXPECT_NEAR(game->gameCamera->Position().x, land->Position().x, 0.01f);
    if (firesFirst) putOutFires();
    for (auto& animal : land->arrayProducts) {
      ASSERT_TRUE(child.IdleUntil(isAsking));
      EXPECT_EQ(truck->SR_IconProduct->sprite, animal->SR_Body->sprite);
      // The drop point alternates too: the truck itself, or the picture of the animal it asks for.
      child.Drag(animal->HelpPoint(), firesFirst ? truck->HelpPoint() : Vec2(truck->SR_IconProduct->Position()));
    }
    child.Idle(3);
    // The old stretch is still held in land, so a different Land means that the truck drove on;
    // with fires left it must stay and the reminder must sound.
    EXPECT_EQ(game->Land() != land, firesFirst);
    EXPECT_EQ(child.Heard("fx_tx_put_out_the_fire"), !firesFirst);
    if (!firesFirst) putOutFires();
  }
  ASSERT_TRUE(child.IdleUntil([&] { return wins == 1; }));
  EXPECT_NEAR(game->gameCamera->Position().x, 0, 0.01f);
  EXPECT_TRUE(FindAll<ItemFire>().empty());
}

}  // namespace lumo::Story
