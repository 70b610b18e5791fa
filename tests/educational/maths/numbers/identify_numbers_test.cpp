#include "educational/maths/numbers/identify_numbers.h"

#include <gmock/gmock.h>

#include "../../hosted.h"

namespace lumo::Educational::Maths {

TEST(IdentifyNumbers, EveryGameShowsAndSaysItsNumberAndBeginsWithItsCardsAtTheSide) {
  lumo::Player child;
  Host(child, "Numbers", "IdentifyNumbers7To10");
  for (int number : {7, 8, 9, 10})
    for (int game = 0; game < 3; ++game) {
      ASSERT_TRUE(WaitForRound(child));
      for (auto& group : FindAll<PictureGroup>())
        EXPECT_EQ(std::ssize(group->GetAllInChildren<SpriteRenderer>()), number);
      for (auto& item : FindAll<DraggableItemBase>()) EXPECT_GT(item->Position().x, 9);
      child.sounds.clear();
      while (FollowHint(child)) child.Wait(0.4f);
      EXPECT_TRUE(child.Heard(Sounds::Number(number)));
    }
  EXPECT_TRUE(child.WaitUntil([] { return FindFirst<EducationalGamesLobby>()->GamesCompletedInARow() == 1; }));
  EXPECT_THAT(child.errors, testing::IsEmpty());
}

}  // namespace lumo::Educational::Maths
