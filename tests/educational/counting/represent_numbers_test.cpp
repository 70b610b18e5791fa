/*
 * Checks the game of two frames from two sides: the drawn pair of counts must always differ while
 * the asked one covers 10 to 20, and a child who goes by the spoken number must win. The played
 * test reads the log of sounds, turns it into a choice of frame and taps that frame, five rounds
 * in a row without a mistake.
 */
#include "educational/counting/represent_numbers.h"

#include <gmock/gmock.h>

#include "../hosted.h"

namespace lumo::Educational::Counting {

TEST(RepresentNumbers, TheTwoFramesNeverHoldAsMany) {
  std::set<int> asked;
  for (int draw = 0; draw < 1000; ++draw) {
    FrameCounts counts = FrameCounts::Draw(10, 20);
    ASSERT_NE(counts.asked, counts.other);
    asked.insert(counts.asked);
  }
  EXPECT_THAT(asked, testing::ElementsAre(10, 11, 12, 13, 14, 15, 16, 17, 18, 19, 20));
}

TEST(RepresentNumbers, TheFrameThatShowsWhatIsSaidWins) {
  lumo::Player child;
  auto game = Host(child, "Numbers", "RepresentNumbers");
  int won = 0;
  game->onCorrectAction.Add([&] { ++won; });
  for (int round = 1; round <= 5; ++round) {
    child.sounds.clear();
    ASSERT_TRUE(WaitForRound(child));
    if (round == 1)
      EXPECT_TRUE(child.WaitUntil([] { return FindFirst<EducationalGamesHelper>()->GO_Hand->IsActive(); }));
    // The result is the number of sounds since then. A frame whose number was never said gets the
    // whole length of the log, so min leaves it aside.
    auto silence = [&](const Ref<ItemFrame>& frame) {  // since its number was said: the last one is asked for
      auto isSeen = [](auto& thing) { return thing->transform->LocalScale().x > 0.9f; };
      const auto seen = std::ranges::count_if(frame->GetCountableList(), isSeen);
      return std::ranges::find(child.sounds.rbegin(), child.sounds.rend(), Sounds::Number(static_cast<int>(seen))) -
             child.sounds.rbegin();
    };
    child.Tap(std::ranges::min(FindAll<ItemFrame>(), {}, silence));
    ASSERT_EQ(won, round);
  }
  EXPECT_EQ(game->GetMistakeCount(), 0);
  EXPECT_THAT(child.errors, testing::IsEmpty());
}

}  // namespace lumo::Educational::Counting
