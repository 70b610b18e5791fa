#include "minigames/dragplace/feed_everyone.h"

#include "minigames/round_game_test.h"

namespace lumo::DragPlace {

TEST(FeedEveryone, OnlyThePlateWithAPieceForEachAnimalIsTaken) {
  Child child;
  ASSERT_TRUE(child.LoadScene("Stage") && child.LoadScene("FeedEveryone"));
  for (int round = 0; round < 4; ++round) {
    ASSERT_TRUE(child.IdleUntil([] { return FindAll<ItemProduct_FeedEveryone>().size() == 3; }));
    child.Idle(0.5f);
    std::vector animals = FindAll<ItemAnimal_FeedEveryone>();
    if (round == 0) EXPECT_EQ(animals.size(), 3u);
    Ref<ItemGroup_FeedEveryone> group = FindFirst<ItemGroup_FeedEveryone>();
    auto fed = [&] {
      return std::ranges::count_if(animals, [](auto& one) { return one->SR_Food->object->IsActive(); });
    };
    for (size_t more : {1, 2, 0}) {
      EXPECT_EQ(fed(), 0);
      for (auto& plate : FindAll<ItemProduct_FeedEveryone>())
        if (plate->state == ItemDrag::kReady && plate->arrayItems.size() % 3 == (animals.size() + more) % 3)
          child.Drag(plate, group->TR_Point);
      child.Idle(1);
    }
    EXPECT_EQ(fed(), std::ssize(animals));
    child.Idle(2);
  }
}

TEST_F(RoundGameTest, ATapOnAWrongPlateShowsTheRightOne) {
  Open<MiniGame_FeedEveryone>("FeedEveryone");
  for (auto& plate : Ready(3))
    if (plate->objectID == "1") child.Tap(plate);  // the first round has three animals
  child.Step(2);
  EXPECT_TRUE(IsHintShown());
}

}  // namespace lumo::DragPlace
