#include "minigames/story/fridge_game.h"

#include "minigames/round_game_test.h"

namespace lumo::Story {

using FridgeGameTest = RoundGameTest;

TEST_F(FridgeGameTest, AnOrderMayBePutOnTheCustomerOrOnItsPictureInTheWish) {
  auto game = Open<MiniGame_Fridge>("FridgeGame");
  auto& customer = game->SC_ItemChar;
  for (bool onThePicture : {false, true, true}) {
    ASSERT_TRUE(child.IdleUntil([&] { return customer->canTake && !customer->placeID.empty(); }, 60));
    auto ordered = std::ranges::find(game->arrayItemProducts, customer->placeID, [](auto& p) { return p->objectID; });
    child.Drag((*ordered)->Position(),
               onThePicture ? customer->SR_IconProduct->Position() : customer->PointForHelpHend());
    EXPECT_EQ((*ordered)->state, ItemProduct_Fridge::kWithCustomer) << onThePicture;
  }
}

}  // namespace lumo::Story
