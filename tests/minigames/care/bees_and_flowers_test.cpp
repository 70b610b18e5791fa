#include "minigames/care/bees_and_flowers.h"

#include <gtest/gtest.h>

#include "play/child.h"

namespace lumo::Care {

TEST(BeesAndFlowers, OnlyTheFlowerInTheBubbleGetsItsColours) {
  Child child;
  ASSERT_TRUE(child.LoadScene("Stage") && child.LoadScene("BeesAndFlowers"));
  ASSERT_TRUE(child.IdleUntil([] { return static_cast<bool>(FindFirst<MessageBox_BeesAndFlowers>()); }));
  child.Wait(1);
  Ref<Sprite> shown = FindFirst<MessageBox_BeesAndFlowers>()->GetAllInChildren<SpriteRenderer>().back()->sprite;
  auto flowers = FindAll<ItemFlower_BeesAndFlowers>();
  std::ranges::partition(flowers, [&](auto& flower) { return flower->_messageBoxIcon != shown; });
  for (auto& flower : flowers) child.Tap(Vec2(flower->HelpPoint()));
  child.Wait(4);

  EXPECT_TRUE(child.Heard("fx_tx_try_again"));
  for (auto& flower : flowers) {
    EXPECT_EQ(flower->GetInChildren<Puppet>()->Name(), flower == flowers.back() ? "Coloured" : "Grey");
    EXPECT_FALSE(flower->buttonEnabled);  // not before the next wish
  }
}

}  // namespace lumo::Care
