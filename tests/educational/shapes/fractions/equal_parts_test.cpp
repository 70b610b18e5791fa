/*
 * Plays six rounds and picks out the card whose line runs through the middle of its picture.
 * Exactly one card per round may do so, and tapping it must leave the mistake count at zero.
 */
#include "educational/shapes/fractions/equal_parts.h"

#include <gtest/gtest.h>

#include "../../hosted.h"

namespace lumo::Educational::Shapes::Fractions {

TEST(EqualParts, EveryRoundShowsAllCardsAndOneLineThroughTheMiddle) {
  lumo::Player child;
  auto game = Host(child, "Fractions", "EqualParts");
  for (int round = 0; round < 6; ++round) {
    ASSERT_TRUE(WaitForRound(child));
    std::vector<Ref<Item_Card>> halved;
    for (auto& card : FindAll<Item_Card>()) {
      EXPECT_NEAR(card->transform->LocalScale().x, 1, 0.05f);
      // Under 0.01 between line and picture counts as halved and over 0.7 as plainly off centre.
      // An offset of 0.3, say, fails the test, because a child could hardly judge it.
      float offset = std::abs(card->_additionalSpriteImage->Position().x - card->_objectImage->Position().x);
      if (offset < 0.01f) halved.push_back(card);
      EXPECT_TRUE(offset < 0.01f || offset > 0.7f) << offset;
    }
    ASSERT_EQ(halved.size(), 1u);
    child.Tap(halved[0]);
    EXPECT_EQ(game->GetMistakeCount(), 0);
  }
}

}  // namespace lumo::Educational::Shapes::Fractions
