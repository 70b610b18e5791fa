/*
 * Serves customers in the fridge game: wait until the customer can take and placeID names an
 * order, find the food with that objectID and drag it over. One test varies the drop point; the
 * other keeps a second finger down through five orders and then presses a food after the win.
 */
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

TEST_F(FridgeGameTest, EachFoodFollowsItsOwnFingerAndNoneAtTheParty) {
  auto game = Open<MiniGame_Fridge>("FridgeGame");
  auto& customer = game->SC_ItemChar;
  // It is not lifted during this test, so each drag below happens beside another touch.
  child.Press({-9, 0}, 5);  // a thumb that rests there
  // This is a copy of the list, so the foods can still be searched at the party whatever the game
  // does with its own.
  auto foods = game->arrayItemProducts;
  for (int order = 0; order < 5; ++order) {
    ASSERT_TRUE(child.IdleUntil([&] { return customer->canTake && !customer->placeID.empty(); }, 60));
    auto ordered = std::ranges::find(foods, customer->placeID, [](auto& food) { return food->objectID; });
    child.Drag((*ordered)->Position(), customer->PointForHelpHend());
    EXPECT_EQ((*ordered)->state, ItemProduct_Fridge::kWithCustomer);
  }
  ASSERT_TRUE(child.IdleUntil([this] { return wins > 0; }));
  auto left = std::ranges::find(foods, ItemProduct_Fridge::kOnShelf, [](auto& food) { return food->state; });
  // Five orders must leave a food on the shelf; without one the test stops here, before left is
  // dereferenced.
  ASSERT_NE(left, foods.end());
  child.Press((*left)->Position());
  child.Step(2);
  EXPECT_EQ((*left)->state, ItemProduct_Fridge::kOnShelf);
}

}  // namespace lumo::Story
