/*
 * Shows and bursts a text title in a loaded scene, checking that its characters start whole and
 * its object ends up inactive.
 */
#include <gtest/gtest.h>

#include "engine/player/player.h"
#include "toolkit/minigame/text_title_animator.h"

namespace lumo {

TEST(Title, IsWholeAgainAfterItsBurst) {
  Player player;
  ASSERT_TRUE(player.LoadScene("TestMain"));
  Ref<Label> label = SceneObject::Create("Title")->Add<Label>();
  label->text = "Toy Boxes";
  Ref<TextTitleAnimator> title = label->object->Add<TextTitleAnimator>();
  // The second and third rounds follow a burst, so they check that Show undoes what Hide did to
  // the characters, both with and without the pop.
  for (bool popsIn : {true, true, false}) {
    title->Show("", popsIn);
    for (auto& character : label->Characters()) {
      EXPECT_EQ(character.color.a, 1);
      EXPECT_EQ(character.offsets[0], Vec2());
    }
    player.Wait(1);
    title->Hide(true);
    player.Step(2);
    EXPECT_NE(label->Characters()[0].offsets[0], Vec2());
    ASSERT_TRUE(player.WaitUntil([&] { return !title->object->IsActive(); }, 5));
  }
}

TEST(Title, GoesThoughItsTextGotShorter) {
  Player player;
  ASSERT_TRUE(player.LoadScene("TestMain"));
  Ref<Label> label = SceneObject::Create("Title")->Add<Label>();
  label->text = "Toy Boxes";
  Ref<TextTitleAnimator> title = label->object->Add<TextTitleAnimator>();
  title->Show("", false);
  // Nine characters become three with no frame stepped in between, so the burst has to cope with
  // fewer characters than were shown.
  label->text = "Box";
  title->Hide(true);
  EXPECT_TRUE(player.WaitUntil([&] { return !title->object->IsActive(); }, 5));
  EXPECT_TRUE(player.errors.empty());
}

}  // namespace lumo
