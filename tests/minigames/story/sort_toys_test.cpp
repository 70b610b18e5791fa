#include "minigames/story/sort_toys.h"

#include <gtest/gtest.h>

#include "play/child.h"

namespace lumo::Story {

TEST(SortToys, ToysThatFlyTogetherComeToRestApart) {
  Child child;
  ASSERT_TRUE(child.LoadScene("Stage") && child.LoadScene("SortToys"));
  auto game = FindFirst<Minigame_SortToys>();
  ASSERT_TRUE(child.IdleUntil([&] { return child.Heard("fx_tx_sort_by_type"); }));
  auto toys = game->ActiveToys;
  for (int finger = 0; auto& toy : toys) child.Press(toy->Position(), finger++);
  child.Step(2);
  for (int finger = 0; auto& toy : toys) {
    for (auto& basket : FindAll<SortToys_ItemBasket>())
      if (basket->placeID == toy->objectID) child.MoveTo(basket->Position(), finger);
    ++finger;
  }
  child.Step(2);
  for (int finger = 0; finger < 3; ++finger) child.Release(finger);
  child.Wait(1);

  EXPECT_TRUE(game->ActiveToys.empty());
  EXPECT_EQ(FindFirst<ProgressIndicator>()->AddedCount(), 1);
  for (size_t i = 0; i < 3; ++i) EXPECT_GT(Distance(toys[i]->Position(), toys[(i + 1) % 3]->Position()), 0.5f);
}

TEST(SortToys, TheLastToyLiesInItsBasketAtThePartyHoweverLongTheFrames) {
  Child child;
  ASSERT_TRUE(child.LoadScene("Stage") && child.LoadScene("SortToys"));
  auto game = FindFirst<Minigame_SortToys>();
  ASSERT_TRUE(child.IdleUntil([&] { return child.Heard("fx_tx_sort_by_type"); }));
  auto stars = FindFirst<ProgressIndicator>();
  while (stars->AddedCount() < 4 || game->ActiveToys.size() != 1) child.MoveHelpfully();
  child.Wait(1.5f);
  auto last = game->ActiveToys[0];
  for (auto& basket : FindAll<SortToys_ItemBasket>())
    if (basket->placeID == last->objectID) child.Drag(last, basket);
  child.Idle(5);
  EXPECT_EQ(stars->AddedCount(), 5);
  for (auto& basket : FindAll<SortToys_ItemBasket>())
    for (auto& toy : basket->GetAllInChildren<SortToys_ItemToy>())
      EXPECT_LT(toy->Position().y, basket->Position().y + 2) << toy->Name();
}

}  // namespace lumo::Story
