/*
 * Covers games whose products travel along shelves while the wanted one has to be tapped. The
 * first test drives a ShelfRow by hand to check its loop; the others play on with the hint shown
 * and check that only the wish, and only in sight, can be tapped with success.
 */
#include "minigames/story/shelf_rows.h"

#include "minigames/round_game_test.h"

namespace lumo::Story {

static float XOf(const Ref<ShelfProduct>& product) { return product->transform->LocalPosition().x; }

// Without a wish, or with one 5 or more from the middle, this does nothing and leaves the tap to a
// later call.
static void TapTheWishWhenItShows(Child& child) {
  Ref<ShelfProduct> wanted = FindFirst<ShelfRowsGame>()->Wanted();
  if (wanted && std::abs(XOf(wanted)) < 5) child.Tap(wanted);
}
HOW_TO_PLAY(MiniGame_Fridge2, {.move = TapTheWishWhenItShows})

using ShelfRowsTest = RoundGameTest;

TEST_F(ShelfRowsTest, ARowStaysAnEvenLoopUntilItIsEmpty) {
  auto game = Open<MiniGame_Fridge2>("BearsFridge");
  child.Step();
  // The game's routines are stopped so that only the Advance calls below move these four products.
  game->StopRoutines();
  ShelfRow row{.products = {game->arrayItemProducts.begin(), game->arrayItemProducts.begin() + 4}, .direction = -1};
  // The loop is 16 long and is shared evenly: 16 / 4 = 4, then 16 / 3, 16 / 2 = 8, and 16 for the
  // last product alone.
  for (float spacing : {4.0f, 16 / 3.0f, 8.0f, 16.0f}) {
    for (int step = 0; step < 100; ++step) row.Advance(0.3f);
    for (size_t i = 0; i < row.products.size(); ++i) {
      EXPECT_LE(std::abs(XOf(row.products[i])), 8.01f);
      EXPECT_NEAR(XOf(row.products[i]) - XOf(row.products[0]), spacing * static_cast<float>(i), 0.01f);
    }
    // Ref makes a copy of its own, so the argument does not refer to an entry of the vector that
    // Remove changes.
    row.Remove(Ref(row.products.back()), 0);
    child.Wait(0.3f);
    if (!row.products.empty()) EXPECT_GE(XOf(row.products[0]), -8.01f) << "it would come back in sight";
  }
  // The row is empty by now; advancing it must do no harm, and the spacing stays at the full 16.
  row.Advance(1);
  EXPECT_EQ(row.Spacing(), 16);
}

TEST_F(ShelfRowsTest, TheHandRidesOnTheWishWhichCannotBeTappedOutsideTheFridge) {
  auto game = Open<MiniGame_Fridge2>("BearsFridge");
  ASSERT_TRUE(child.IdleUntil([&] { return IsHintShown(); }));
  Ref<ShelfProduct> wanted = game->Wanted();
  child.Wait(1);
  EXPECT_LT(Distance(MiniGameBase::childHelper->TR_Hand->Position(), wanted->Position()), 0.01f);
  // The wait ends with whichever comes first, the end of the hint or the wish passing 4.6, and the
  // next line tells which it was.
  EXPECT_TRUE(child.WaitUntil([&] { return !IsHintShown() || std::abs(XOf(wanted)) > 4.6f; }));
  EXPECT_FALSE(IsHintShown()) << "it is over before the wall hides it";
  ASSERT_TRUE(child.WaitUntil([&] { return std::abs(XOf(wanted)) > 7.7f; }));
  // Past 7.7 the wish is near the end of the loop and out of sight, so this tap must not change
  // it.
  child.Tap(wanted);
  EXPECT_EQ(game->Wanted(), wanted);
}

TEST_F(ShelfRowsTest, TheShelvesWaitForTheHintAndAWrongTapCostsNothing) {
  auto game = Open<MiniGame_Travel>("Travel");
  ASSERT_TRUE(child.IdleUntil([&] { return IsHintShown(); }, 60));
  Ref<ShelfProduct> wanted = game->Wanted();
  float x = XOf(wanted);
  child.Wait(1);
  EXPECT_EQ(XOf(wanted), x);
  for (auto& other : game->arrayItemProducts)
    if (other != wanted && std::abs(XOf(other)) < 5) child.Tap(other);
  EXPECT_TRUE(child.Heard("fx_wrong7"));
  EXPECT_EQ(game->Wanted(), wanted);
  child.Tap(wanted);
  // The count is 1 after the right tap, so the wrong ones before it added nothing.
  EXPECT_EQ(game->SC_ProgressIndicator->AddedCount(), 1);
}

}  // namespace lumo::Story
