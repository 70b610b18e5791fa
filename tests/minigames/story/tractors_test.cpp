#include "minigames/story/tractors.h"

#include "minigames/round_game_test.h"

namespace lumo::Story {

using TractorsTest = RoundGameTest;

TEST_F(TractorsTest, OnlyWhatTheSignShowsIsHintedAndLoaded) {
  auto game = Open<MiniGame_HarvestTime>("HarvestTime");
  auto tractor = game->SC_Traktor;
  ASSERT_TRUE(child.IdleUntil([&] { return !tractor->placeID.empty(); }));
  auto products = Ready(5);
  std::ranges::partition(products, [&](auto& one) { return one->SR_Body->sprite != tractor->SR_IconProduct->sprite; });
  for (auto& product : products) {
    bool isShown = product == products.back();
    child.Tap(product);
    EXPECT_EQ(IsHintShown(), isShown);
    child.Idle(1);
    DragTo(product, tractor);
    child.Idle(1);
    EXPECT_EQ(product->state, isShown ? ItemDrag::kTaken : ItemDrag::kReady);
  }
}

TEST_F(TractorsTest, AThumbThatRestsOnWhatIsWantedSoonLetsItGo) {
  auto game = Open<MiniGame_HarvestTime>("HarvestTime");
  auto tractor = game->SC_Traktor;
  ASSERT_TRUE(child.IdleUntil([&] { return !tractor->placeID.empty(); }));
  auto products = Ready(5);
  auto wanted = *std::ranges::find(products, tractor->placeID, &Product::objectID);
  child.Press(wanted->Position(), 1);
  EXPECT_TRUE(child.IdleUntil([&] { return IsHintShown(); }, 13));
  child.Idle(1);
  for (auto& voice : Audio::Playing()) EXPECT_NE(voice->Clip()->name, "fx_sparklesdrag");
  EXPECT_FALSE(child.Heard("fx_wrong7") || child.Heard("fx_tx_try_again")) << "nobody has tried anything";
  DragTo(wanted, tractor);
  child.Idle(1);
  EXPECT_EQ(wanted->state, ItemDrag::kTaken);
}

}  // namespace lumo::Story
