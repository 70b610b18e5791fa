#include "minigames/dragplace/islands.h"

#include <gtest/gtest.h>

#include "play/child.h"

namespace lumo::DragPlace {

TEST(Islands, WhatASecondFingerHoldsGoesBackAboardBeforeTheShipLeaves) {
  Child child;
  ASSERT_TRUE(child.LoadScene("Stage") && child.LoadScene("Islands"));
  std::vector bears = FindFirst<MiniGame_Islands>()->arrayItemProducts;
  auto hasStopped = [&] { return bears[0]->state == ItemDrag::kReady; };
  ASSERT_TRUE(child.IdleUntil(hasStopped));
  for (int i = 0; i < 3; ++i) child.Drag(bears[i]->HelpPoint(), FindAll<ItemBoat_Islands>()[i]->HelpPoint());
  ASSERT_TRUE(child.IdleUntil(hasStopped));

  Ref<ItemIsland_Islands> island = FindFirst<ItemIsland_Islands>();
  auto settler = *std::ranges::find(bears, island->placeID, [](auto& bear) { return bear->objectID; });
  auto other = settler == bears[0] ? bears[1] : bears[0];
  Vec3 seat = other->Position();
  child.Press(other->HelpPoint(), 1);
  child.MoveTo({-8, 3}, 1);
  ASSERT_GT(Distance(other->Position(), seat), 3);
  child.Drag(settler->HelpPoint(), island->HelpPoint());
  child.Idle(1.5f);
  EXPECT_LT(Distance(other->Position(), seat), 0.2f);
  EXPECT_FALSE(ManagerSounds::GetPlayingAudioSource("fx_sparklesdrag"));
  EXPECT_TRUE(child.Heard("fx_tx_bear_thankyou1"));
}

}  // namespace lumo::DragPlace
