#pragma once

#include "educational/framework/items/keepsakes.h"
#include "educational/shapes/one_right_card.h"
#include "educational/shapes/time/clocks.h"

// A clock shows an hour, and the child taps the card that names it: as "07:00" or as "7 o'clock".
namespace lumo::Educational::Shapes::Times {

struct ClockQuizTD {
  float SGStartDelay = 0.3f, SGClockAnimationDuration = 0.6f, SGDelayBeforeDigitalClocksSpawn = 0.3f;
  float SGDelayOnDigitalClocksSpawn = 0.3f, SGDigitalClockAnimationDuration = 0.25f;
  float RFCardFinishAnimationDelay = 0.2f, RFGameEndDelay = 1.2f;
  Ref<AudioClip> SGClockAnimationSound, RFStrikeSound;
  RECORD(SGStartDelay, SGClockAnimationDuration, SGClockAnimationSound, RFStrikeSound, SGDelayBeforeDigitalClocksSpawn,
         SGDelayOnDigitalClocksSpawn, SGDigitalClockAnimationDuration, RFCardFinishAnimationDelay, RFGameEndDelay)
};

class HourCard : public OneRightCard {
  FIELDS(OneRightCard, _bodyImage, _correctPulse, _deed)
  void SetData(int hour, std::string time, bool isCorrect);
  void SetColor(Color color) { _bodyImage->color = AnswerText->color = color; }
  void ShowCorrect() override;

 private:
  Ref<SpriteRenderer> _bodyImage;
  float _correctPulse = 1.2f;
  Ref<HourDeed> _deed;
};

class ClockQuiz : public OneRightCardGame {
  FIELDS(OneRightCardGame, _tweaker, _itemClock, _wallClock, _clockData, _striker, _woken)
  void Activate(const StartData& startData) override;
  void CallHelper(bool isForced) override;

 protected:
  ClockQuiz() { _help.idle = Help::Idle::Never; }
  virtual std::string NameOf(int hour) const = 0;
  Routine ShowClock(size_t colorPair);
  Routine DealCards();
  Routine PraiseAndHideCards();
  void LightUpHour();

  int AskedHour() const { return _hoursList.at(static_cast<size_t>(_roundsPlayed)); }

  ClockQuizTD _tweaker;
  Ref<ClockBase_TimesGames> _itemClock;
  Ref<ClockBase_TimesGames> _wallClock;  // beside a digital one it shows the same hour with its hands; may be missing
  ClockData _clockData;
  Ref<Animator> _striker;  // a bell, a cuckoo: its state "strike" greets the right answer
  Ref<Keepsakes> _woken;   // another one by each strike

 private:
  std::vector<int> _hoursList;
};

class Game_MatchingClock : public ClockQuiz {
  FIELDS(ClockQuiz)

 private:
  std::string NameOf(int hour) const override { return DigitalTime(hour); }
  Routine RoundStartSequence() override;
  Routine RoundEndSequence() override;
};

class Game_DigitalClock : public ClockQuiz {
  FIELDS(ClockQuiz, Type)
  enum class GameType { GAMETYPE_ANALOGCLOCK = 0, GAMETYPE_DIGITALCLOCK = 1 };
  GameType Type = GameType::GAMETYPE_ANALOGCLOCK;

 private:
  std::string NameOf(int hour) const override;
  Routine RoundStartSequence() override;
  Routine RoundEndSequence() override;
};

}  // namespace lumo::Educational::Shapes::Times
