/*
 * Plays one round of matching by looks: babies whose Puppet skin differs from the parent's are
 * dragged over first and must return to their default position, then the one with the same skin
 * must end up below the parent in the hierarchy.
 */
#include "minigames/story/baby_animals.h"

#include <gtest/gtest.h>

#include "play/child.h"

namespace lumo::Story {

TEST(BabyAnimals, AParentTakesOnlyTheBabyThatLooksLikeIt) {
  Child child;
  ASSERT_TRUE(child.LoadScene("Stage") && child.LoadScene("BabyAnimals"));
  Ref<BabyAnimals_ItemParent> parent;
  ASSERT_TRUE(child.IdleUntil([&] { return (parent = FindFirst<BabyAnimals_ItemParent>()) && parent->IsSpawned; }));
  std::string skin = parent->GetInChildren<Puppet>()->skin;
  Ref<BabyAnimals_ItemBabyAnimal> own;
  for (auto& baby : FindAll<BabyAnimals_ItemBabyAnimal>()) {
    if (baby->GetInChildren<Puppet>()->skin == skin) {
      own = baby;
      // The match is kept for last, because parent->Baby must still be empty after the others were
      // refused.
      continue;
    }
    child.Drag(baby, parent);
    child.Wait(1);
    EXPECT_LT(Distance(Vec2(baby->Position()), baby->DefaultPosition()), 0.01f);
  }
  EXPECT_TRUE(child.Heard("fx_wrong7"));
  EXPECT_FALSE(parent->Baby);
  child.Drag(own, parent);
  child.Wait(1.2f);
  EXPECT_TRUE(own->transform->IsChildOf(parent->transform));
}

}  // namespace lumo::Story
