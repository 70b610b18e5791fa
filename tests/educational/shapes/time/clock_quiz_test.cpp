#include "educational/shapes/time/clock_quiz.h"

#include <gmock/gmock.h>

#include "../../hosted.h"
#include "read_clock.h"

namespace lumo::Educational::Shapes::Times {

static Ref<HourCard> CardFor(int hour, bool same) {
  for (auto& card : FindAll<HourCard>())
    if ((std::stoi(card->AnswerText->text) == hour) == same) return card;
  return nullptr;
}

TEST(ClockQuiz, TheCardThatNamesWhatTheClockShowsWins) {
  struct Case {
    const char *game, *form;
    size_t rounds;
  };
  for (auto [name, form, rounds] : {Case{"MatchingClock", "[01][0-9]:00", 6},
                                    {"ReadTheClock", "[1-9][0-2]? o'clock", 8},
                                    {"ReadTheDigitalClock", "[1-9][0-2]? o'clock", 8}}) {
    SCOPED_TRACE(name);
    lumo::Player child;
    auto game = Host(child, "Time", name);
    bool isComplete = false;
    game->onComplete.Add([&] { isComplete = true; });
    std::set<int> asked;
    for (size_t round = 0; round < rounds; ++round) {
      ASSERT_TRUE(WaitForRound(child));
      int hour = ReadClock(FindFirst<ClockBase_TimesGames>());
      asked.insert(hour);
      std::set<std::string> offered;
      for (auto& card : FindAll<HourCard>()) offered.insert(card->AnswerText->text);
      EXPECT_THAT(offered, testing::AllOf(testing::SizeIs(3), testing::Each(testing::MatchesRegex(form))));
      ASSERT_TRUE(CardFor(hour, true));
      EXPECT_FALSE(child.Heard(SpokenHour(hour))) << "the child reads it";
      for (auto& clock : FindAll<AnalogClock>())
        EXPECT_EQ(clock->transform->Find("Dial/Hour mark")->LocalScale().x, 0) << "only the hand tells";
      child.Tap(CardFor(hour, true));
      child.Tap(CardFor(hour, false));
      EXPECT_EQ(game->GetMistakeCount(), 0) << "the second tap came after the round";
      EXPECT_TRUE(child.WaitUntil([&] { return child.Heard(SpokenHour(hour)); }));
    }
    EXPECT_EQ(asked.size(), rounds);
    EXPECT_FALSE(asked.contains(12));
    EXPECT_TRUE(child.WaitUntil([&] { return isComplete; }));
  }
}

TEST(ClockQuiz, EverySecondMistakeGetsHelpAndAllAreCounted) {
  lumo::Player child;
  auto game = Host(child, "Time", "MatchingClock");
  ASSERT_TRUE(WaitForRound(child));
  for (int mistakes = 1; mistakes <= 4; ++mistakes) {
    child.sounds.clear();
    child.Tap(CardFor(ReadClock(FindFirst<ClockBase_TimesGames>()), false));
    child.Wait(0.7f);
    EXPECT_EQ(game->GetMistakeCount(), mistakes);
    EXPECT_EQ(child.Heard("fx_tx_try_again"), mistakes % 2 == 0);
    EXPECT_EQ(FindFirst<EducationalGamesHelper>()->GO_Hand->IsActive(), mistakes % 2 == 0);
    child.Wait(6);  // after what the wrong card says
    EXPECT_EQ(child.Heard("fx_tx_clock_find_the_same_time"), mistakes % 2 == 0) << "the question, once more";
  }
  child.Tap(CardFor(ReadClock(FindFirst<ClockBase_TimesGames>()), true));
  ASSERT_TRUE(WaitForRound(child));
  child.sounds.clear();
  for (int mistake = 0; mistake < 2; ++mistake) {
    child.Tap(CardFor(ReadClock(FindFirst<ClockBase_TimesGames>()), false));
    child.Wait(0.7f);
  }
  EXPECT_TRUE(child.Heard("fx_tx_try_again"));
  EXPECT_EQ(FindObject("Hour mark")->transform->LocalScale().x, 0) << "who has found one needs no hint";
}

}  // namespace lumo::Educational::Shapes::Times
