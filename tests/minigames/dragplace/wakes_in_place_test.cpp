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

}  // namespace lumo
