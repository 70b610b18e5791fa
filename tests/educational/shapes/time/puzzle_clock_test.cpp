#include "educational/shapes/time/puzzle_clock.h"

#include <gmock/gmock.h>

#include "../../hosted.h"
#include "read_clock.h"

namespace lumo::Educational::Shapes::Times {

class PuzzleClock : public testing::Test {
 protected:
  Ref<ItemCard> NextCard() {
    EXPECT_TRUE(WaitForRound(child));
    child.Wait(1);
    for (auto& card : FindAll<ItemCard>())
      if (!card->IsOnSpot) return card;
    return nullptr;
  }
  static Ref<ClockBase_TimesGames> ClockFor(const Ref<ItemCard>& card, bool same) {
    for (auto& clock : FindAll<ClockBase_TimesGames>())
      if ((ReadClock(clock) == std::stoi(card->_hourLabel->text)) == same) return clock;
    return nullptr;
  }
  lumo::Player child;
};

TEST_F(PuzzleClock, EachTimeGoesOntoTheClockWhoseHandsShowIt) {
  Host(child, "Time", "PuzzleClock");
  for (int first : {1, 7}) {
    std::set<int> hours;
    for (int i = 0; i < 6; ++i) {
      Ref<ItemCard> card = NextCard();
      ASSERT_TRUE(card && ClockFor(card, true));
      hours.insert(std::stoi(card->_hourLabel->text));
      child.Drag(card, ClockFor(card, true));
      EXPECT_TRUE(card->IsOnSpot);
      EXPECT_TRUE(child.Heard(SpokenHour(card->Index)) && child.Heard(SpokenDeed(card->Index)));
    }
    EXPECT_THAT(hours, testing::ElementsAre(first, first + 1, first + 2, first + 3, first + 4, first + 5));
  }
}

TEST_F(PuzzleClock, BetweenTwoClocksItsOwnTakesATime) {
  Host(child, "Time", "PuzzleClock");
  for (float aside : {3.2f, -3.2f}) {
    Ref<ItemCard> card = NextCard();
    child.Drag(card->Position(), ClockFor(card, true)->Position() + Vec3(aside, -1));
    EXPECT_TRUE(card->IsOnSpot);
  }
}

TEST_F(PuzzleClock, AWrongClockIsHeardAndADropBesideAllIsNot) {
  Host(child, "Time", "PuzzleClock");
  Ref<ItemCard> card = NextCard();
  for (bool onAClock : {false, true}) {
    for (int drop = 1; drop <= 2; ++drop) {
      child.Drag(card->Position(), onAClock ? ClockFor(card, false)->Position() : card->Position() + Vec3(1.5f, 1));
      child.Wait(0.3f);
      EXPECT_LT((card->Position() - card->InitialPosition).Length(), 0.01f);
      EXPECT_EQ(child.Heard("fx_wrong7"), onAClock);
      EXPECT_EQ(child.Heard("fx_tx_try_again"), onAClock && drop == 2);
      EXPECT_EQ(FindFirst<EducationalGamesHelper>()->GO_Hand->IsActive(), drop == 2);
      child.Wait(4);
    }
  }
}

}  // namespace lumo::Educational::Shapes::Times
