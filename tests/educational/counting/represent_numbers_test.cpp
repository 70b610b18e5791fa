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
    for (auto& frame : FindAll<ItemFrame>()) {
      auto isSeen = [](auto& thing) { return thing->transform->LocalScale().x > 0.9f; };
      int seen = static_cast<int>(std::ranges::count_if(frame->GetCountableList(), isSeen));
      if (Utils::Contains(child.sounds, Sounds::Number(seen))) child.Tap(frame);
    }
    ASSERT_EQ(won, round);
  }
  EXPECT_EQ(game->GetMistakeCount(), 0);
  EXPECT_THAT(child.errors, testing::IsEmpty());
}

}  // namespace lumo::Educational::Counting
