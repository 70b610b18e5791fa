#include <gtest/gtest.h>

#include "educational/framework/count_and_answer.h"
#include "educational/hosted.h"

namespace lumo::Educational {

TEST(TwoHands, APlaceBelowAThingLightsUpOnceWhileAnotherIsHeldElsewhere) {
  for (auto [lobby, game] : {std::pair{"Numbers", "IdentifyNumbers1To3"},
                             {"Numbers", "DragAndFill"},
                             {"Numbers", "HarvestingFruits"},
                             {"Shapes", "FillTheCircles"},
                             {"Shapes", "DragShapesInBox"}}) {
    lumo::Player child;
    Host(child, lobby, game);
    Move first;
    Vec3 other;
    // Some begin with a single thing.
    for (bool isAlone = true; isAlone; isAlone ? child.Release() : child.Press(other, 1)) {
      ASSERT_TRUE(WaitForRound(child)) << game;
      first = *RunningGame()->NextMove();
      child.Press(first.from);
      child.MoveTo(*first.to);
      for (int i = 0; i < 50 && isAlone; ++i) {
        other = RunningGame()->NextMove().value_or(first).from;
        isAlone = Distance(other, first.from) < 1;
      }
    }
    child.MoveTo(*first.to + Vec3(0.1f, 0));
    child.Wait(0.2f);
    child.sounds.clear();
    for (float way = 0; way < 0.5f; way += 0.02f) {
      child.MoveTo(*first.to + Vec3(way, 0));
      child.MoveTo(other + Vec3(0, way), 1);
    }
    EXPECT_FALSE(child.Heard("fx_page17")) << game;
  }
}

TEST(TwoHands, AThumbThatTremblesOnSomethingToCountIsHeardOnce) {
  lumo::Player child;
  Host(child, "Numbers", "CountTheInsects");
  ASSERT_TRUE(WaitForRound(child));
  const auto insects = FindAll<CountableObject>();
  for (auto& insect : {insects.front(), insects.back()}) {  // one that is asked for, and another
    child.Press(insect->Position(), 1);
    child.Wait(1.5f);
    child.sounds.clear();
    for (int i = 0; i < 200; ++i) child.MoveTo(insect->Position() + Vec2(i % 2 * 0.05f, 0), 1);
    EXPECT_FALSE(child.Heard("fx_tx_lumo_1") || child.Heard("fx_wrong7"));
    child.Release(1);
  }
}

}  // namespace lumo::Educational
