#include "educational/shapes/time/clock_quiz.h"

namespace lumo::Educational::Shapes::Times {

REGISTER_TYPE(HourCard)
REGISTER_TYPE(Game_MatchingClock)
REGISTER_TYPE(Game_DigitalClock)

// ---- the rules

void ClockQuiz::Activate(const StartData& startData) {
  _hoursList = {1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 11};  // at twelve one hand hides the other
  Utils::Shuffle(_hoursList);
  OneRightCardGame::Activate(startData);
}

Routine ClockQuiz::ShowClock(size_t colorPair) {
  for (auto& clock : {_itemClock, _wallClock})
    if (clock)
      clock->SetClockData(_clockData.ClockColor.at(colorPair), _clockData.ClockStrokeColor.at(colorPair), AskedHour());
  co_await Seconds(_tweaker.SGStartDelay);
  _itemClock->StartAnimationSequence(_tweaker.SGClockAnimationDuration, _tweaker.SGClockAnimationSound);
  if (_wallClock) _wallClock->StartAnimationSequence(_tweaker.SGClockAnimationDuration, nullptr);
  co_await Seconds(_tweaker.SGClockAnimationDuration);
}

void ClockQuiz::LightUpHour() {
  _itemClock->LightUpHour();
  if (_wallClock) _wallClock->LightUpHour();
}

void ClockQuiz::CallHelper(bool isForced) {
  LightUpHour();
  OneRightCardGame::CallHelper(isForced);
}

Routine ClockQuiz::DealCards() {
  std::vector<int> otherHours = _hoursList;
  std::ranges::replace(otherHours, AskedHour(), 12);
  Ref<OneRightCard> correct = DrawRightCard();
  for (auto& card : _itemCardsList) {
    int hour = card == correct ? AskedHour() : Utils::GetRandomElementAndRemove(otherHours);
    card.As<HourCard>()->SetData(hour, NameOf(hour), card == correct);
  }
  for (auto& card : _itemCardsList) {
    card->ScaleTo(1, _tweaker.SGDigitalClockAnimationDuration, _tweaker.SGClockAnimationSound);
    co_await Seconds(_tweaker.SGDelayOnDigitalClocksSpawn);
  }
  SetRoundOpen(true);
  if (_roundsPlayed == 0) PlayQuestionAudio();
}

Routine ClockQuiz::PraiseAndHideCards() {
  LightUpHour();
  _woken->Add();
  _striker->Play("strike");
  Sounds::Play(_tweaker.RFStrikeSound);
  Sounds::Play(Sounds::Praise());
  Sounds::Play(SpokenHour(AskedHour()));  // there is time for one line
  co_await Seconds(_tweaker.RFGameEndDelay);
  for (auto& card : _itemCardsList) {
    card->ScaleTo(0, _tweaker.SGClockAnimationDuration, _tweaker.SGClockAnimationSound);
    co_await Seconds(_tweaker.RFCardFinishAnimationDelay);
  }
}

// ---- "07:00"

Routine Game_MatchingClock::RoundStartSequence() {
  constexpr size_t kColorPair = 2;
  co_await ShowClock(kColorPair);
  co_await Seconds(_tweaker.SGDelayBeforeDigitalClocksSpawn);
  const std::vector<Color>& colors = _clockData.ClockColor;
  size_t color = kColorPair;  // a card in the clock's own colour would look like the answer
  for (auto& card : _itemCardsList) card.As<HourCard>()->SetColor(colors[++color % colors.size()]);
  co_await DealCards();
}

Routine Game_MatchingClock::RoundEndSequence() {
  co_await PraiseAndHideCards();
  if (++_roundsPlayed < _roundsToPlay) co_return StartRound();
  co_await Seconds(_tweaker.RFCardFinishAnimationDelay + _tweaker.SGClockAnimationDuration);
  _itemClock->ResetHour();
  onComplete();
}

// ---- "7 o'clock"

std::string Game_DigitalClock::NameOf(int hour) const {
  std::string name = Texts::Get("TEXT_TIME_OCLOCK");
  size_t gap = name.find("{0}");
  return gap == std::string::npos ? std::to_string(hour) : name.replace(gap, 3, std::to_string(hour));
}

Routine Game_DigitalClock::RoundStartSequence() {
  co_await ShowClock(static_cast<size_t>(Random::Range(0, static_cast<int>(_clockData.ClockColor.size()))));
  co_await DealCards();
}

Routine Game_DigitalClock::RoundEndSequence() {
  co_await PraiseAndHideCards();
  const bool isLast = ++_roundsPlayed == _roundsToPlay;
  if (Type == GameType::GAMETYPE_DIGITALCLOCK) {
    co_await Seconds(_tweaker.RFCardFinishAnimationDelay);
    if (!isLast) _itemClock->FinishAnimationSequence(_tweaker.SGClockAnimationDuration);
  }
  co_await Seconds(_tweaker.RFGameEndDelay);
  if (!isLast) co_return StartRound();
  _itemClock->ResetHour();
  onComplete();
}

// ---- a card

void HourCard::SetData(int hour, std::string time, bool isCorrect) {
  transform->SetLocalScale(0);
  Fill(std::move(time), AnswerText->color, AnswerText->outlineColor, isCorrect);
  _deed->Show(hour);
}

void HourCard::ShowCorrect() {
  OneRightCard::ShowCorrect();
  Tween::Scale(this, _correctPulse, 0.4f).SetLoops(2, LoopType::Yoyo);
  Tween::PunchRotation(_deed, {0, 0, 20}, {.duration = 0.9f, .vibrato = 8});
}

}  // namespace lumo::Educational::Shapes::Times
