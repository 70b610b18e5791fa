/*
 * Serves the tables of the dinner game and taps their money. A level counts as served once the
 * second table shows its coin, and the taps on the coins lead to the next one. One test compares
 * the counting sounds with the portions over five levels, the other drops dishes at the edges of
 * the tables' colliders.
 */
#include "minigames/story/dinner_game.h"

#include "minigames/round_game_test.h"

namespace lumo::Story {

using DinnerTest = RoundGameTest;

TEST_F(DinnerTest, EveryChildGetsOnePortionAndTheTablesAreCountedInTurn) {
  auto game = Open<MiniGame_Dinner>("Dinner");
  for (int level = 0; level < 5; ++level) {
    Ready(2);
    child.sounds.clear();
    std::vector<std::string> counting;
    for (auto& dish : game->arrayProducts) {
      auto table = PlaceFor(dish)->Get<ItemTable_Dinner>();
      auto portions = std::ranges::count_if(dish->arrayFood, [](auto& food) { return food->object->IsActive(); });
      EXPECT_EQ(portions, std::ssize(table->Kids()));
      // Counting starts again at each table: dishes with 2 and 3 portions give 1, 2, 1, 2, 3.
      for (int n = 1; n <= portions; ++n) counting.push_back("fx_tx_" + std::to_string(n));
      DragTo(dish, table);
    }
    ASSERT_TRUE(child.IdleUntil([&] { return game->arrayTables[1]->state == ItemTable_Dinner::kCoinShown; }));
    // The prefix has six characters, so a length of 7 leaves just the names with a single
    // character after it, still in the order heard.
    std::erase_if(child.sounds, [](auto& sound) { return !sound.starts_with("fx_tx_") || sound.size() != 7; });
    EXPECT_EQ(child.sounds, counting);
    for (auto& table : game->arrayTables) child.Tap(table->TR_Money->Position());
  }
  child.Idle(2);
  EXPECT_EQ(wins, 1);
}

TEST_F(DinnerTest, ADishGoesToTheTableOnWhichItLiesWhereverThatIs) {
  const auto game = Open<MiniGame_Dinner>("Dinner");
  for (float across : {0.0f, 0.25f, 0.5f, 0.75f, 1.0f}) {
    Ready(2);
    for (size_t up : {0, 1}) {
      const Ref<Product> dish = game->arrayProducts[up];
      // The wrong table comes first, because a refused dish is ready again while a taken one is
      // not.
      for (bool isRight : {false, true}) {
        const Rect table = PlaceFor(dish, isRight)->colliderBox->WorldBounds();
        // The first dish lands on the lower y edge and the second on the upper. A table at (2, 1)
        // of size (4, 2) gives (3, 3) for across 0.25 and up 1.
        const Vec2 spot = table.Min() + table.Size() * Vec2{across, static_cast<float>(up)};
        child.Drag(Vec2(dish->Position()), spot, 0.1f);
        child.Idle(1);
        EXPECT_EQ(dish->state, isRight ? ItemDrag::kTaken : ItemDrag::kReady) << spot.x << ", " << spot.y;
      }
    }
    ASSERT_TRUE(child.IdleUntil([&] { return game->arrayTables[1]->state == ItemTable_Dinner::kCoinShown; }));
    for (auto& table : game->arrayTables) child.Tap(table->TR_Money->Position());
  }
}

}  // namespace lumo::Story
