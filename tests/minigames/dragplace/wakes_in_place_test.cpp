#include "toolkit/scenery/wakes_in_place.h"

#include "minigames/round_game_test.h"

namespace lumo {

using WakesInPlaceTest = RoundGameTest;

TEST_F(WakesInPlaceTest, LaughsOnlyWhereItBelongs) {
  Open<RoundGame>("FlowerPots");
  Ref<WakesInPlace> flower;
  ASSERT_TRUE(child.IdleUntil([&] { return (flower = FindFirst<WakesInPlace>()) != nullptr; }));
  Ref<ItemDrag> thing = flower->Get<ItemDrag>();
  ASSERT_TRUE(child.IdleUntil([&] { return thing->state == ItemDrag::kReady; }));
  EXPECT_FALSE(flower->face->object->IsActive());
  thing->SetState(ItemDrag::kTaken);
  child.Idle(1);
  EXPECT_TRUE(flower->face->object->IsActive());
  thing->SetState(ItemDrag::kReady);
  child.Idle(1);
  EXPECT_FALSE(flower->face->object->IsActive());
}

TEST_F(WakesInPlaceTest, IsHeardThere) {
  Open<RoundGame>("ToyChests");
  Ref<WakesInPlace> toy;
  ASSERT_TRUE(child.IdleUntil([&] {
    for (auto& each : FindAll<WakesInPlace>())
      if (!each->sound.empty() && each->Get<ItemDrag>()->state == ItemDrag::kReady) toy = each;
    return toy != nullptr;
  }));
  EXPECT_FALSE(child.Heard(toy->sound));
  toy->Get<ItemDrag>()->SetState(ItemDrag::kTaken);
  child.Idle(1);
  EXPECT_TRUE(child.Heard(toy->sound));
}

}  // namespace lumo
