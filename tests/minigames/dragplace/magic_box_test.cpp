#include "minigames/dragplace/magic_box.h"

#include <gtest/gtest.h>

#include "play/child.h"

namespace lumo::DragPlace {

static void TapTheBoxThatRattles(Child& child) {
  Ref<ItemBox_Magicbox> box = FindFirst<MiniGame_Magicbox>(true)->itemMagicBox;
  if (box->state == ItemBox_Magicbox::kShaking) child.Tap(Vec2(box->Position()) + Vec2{0, 1.5f});
}
HOW_TO_PLAY(MiniGame_Magicbox, {.move = TapTheBoxThatRattles})

TEST(MagicBox, TheRabbitLooksOutOfTheBoxBeforeItIsShutAgain) {
  Child child;
  ASSERT_TRUE(child.LoadScene("Stage") && child.LoadScene("MagicBox"));
  Ref<ItemBox_Magicbox> box = FindFirst<MiniGame_Magicbox>()->itemMagicBox;
  ASSERT_TRUE(child.IdleUntil([&] { return box->state == ItemBox_Magicbox::kShaking; }));
  TapTheBoxThatRattles(child);
  child.Wait(2.3f);
  EXPECT_GT(box->rabbit->WorldBounds().Max().y, box->colliderBox->WorldBounds().Max().y);
  child.Wait(0.8f);
  EXPECT_FALSE(box->rabbit->object->IsActiveInHierarchy());
}

TEST(MagicBox, TheEarsTellInTheFirstRoundOnlyWhichBoxItIs) {
  Child child;
  ASSERT_TRUE(child.LoadScene("Stage") && child.LoadScene("MagicBox"));
  Ref<ItemBox_Magicbox> box = FindFirst<MiniGame_Magicbox>()->itemMagicBox;
  for (bool hasEars : {true, false}) {
    ASSERT_TRUE(child.IdleUntil([&] { return box->state == ItemBox_Magicbox::kTappable; }));
    EXPECT_EQ(box->rabbit->object->IsActiveInHierarchy(), hasEars);
    ASSERT_TRUE(child.IdleUntil([&] { return box->state == ItemBox_Magicbox::kShaking; }));
    TapTheBoxThatRattles(child);
  }
}

}  // namespace lumo::DragPlace
