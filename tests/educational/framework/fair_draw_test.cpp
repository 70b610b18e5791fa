/*
 * Draws 1000 places out of two and checks that none comes three times running while both stay
 * about equally frequent. A list with a single choice has to give it again and again all the same.
 */
#include "educational/framework/fair_draw.h"

#include <gtest/gtest.h>

#include "engine/player/player.h"

namespace lumo::Educational {

TEST(FairDraw, TheRightAnswerChangesItsPlaceAfterTwoRounds) {
  Player player;
  FairDraw<int> place;
  int running = 0, last = -1, left = 0;
  for (int round = 0; round < 1000; ++round) {
    const int now = place.Next([] { return Random::Range(0, 2); });
    running = now == last ? running + 1 : 1;
    last = now;
    left += now == 0;
    ASSERT_LE(running, 2) << "in round " << round;
  }
  EXPECT_NEAR(left, 500, 50);
  FairDraw<int> onlyPlace;
  for (int round = 0; round < 4; ++round) EXPECT_EQ(onlyPlace.Of({7}), 7);
}

}  // namespace lumo::Educational
