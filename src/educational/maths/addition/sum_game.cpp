#include "educational/maths/addition/sum_game.h"

#include "educational/framework/items/round_story.h"

namespace lumo::Educational::Maths {

Routine SumGame::StartSequence() {
  const int lastAnswer = _sum.Result();
  for (int tries = 0; tries < 10 && _sum.Result() == lastAnswer; ++tries) _sum = DrawSum();
  _counted.clear();
  DealCards();
  co_await ShowSum();
  for (auto& card : _answerCardList) {
    co_await Seconds(_tweaker.SGAnswerCardDelay);
    card->PlayStartAnimation(_tweaker.SGCardAnimationDuration, _tweaker.SGCardAnimationSound);
  }
  co_await Seconds(_tweaker.SGCardAnimationDuration);  // a wrong tap would stop a card that is still growing
  OpenRound();
}

void SumGame::DealCards() {
  std::vector<int> answers;
  _currentAnswer = _rightCard.Next([&] {
    answers = DrawAnswers(_sum.Result(), _numbersList, _answerCardList.size());
    return _answerCardList.at(std::ranges::find(answers, _sum.Result()) - answers.begin());
  });
  Utils::Shuffle(_colorDataList);
  for (size_t i = 0; i < _answerCardList.size(); ++i)
    _answerCardList[i]->SetData(answers[i], _colorDataList.at(i), _answerCardList[i] == _currentAnswer);
}

void SumGame::ProcessClick(Vec2 point) {
  if (Card card = ItemAt<Addition::AnswerCard>(point)) {
    if (!card->IsCorrect) return Refuse(card);
    StartRoutine(RoundFinishedSequence());
    return;
  }
  for (auto& thing : Countables())
    if (thing->sprite && thing->WorldBounds().Contains(point)) return Count(thing, _counted);
}

std::vector<Mover> SumGame::ThingsToCount() const {
  std::vector<Mover> things;
  for (auto& thing : Countables())
    if (thing->sprite) things.emplace_back(thing);
  return things;
}

void SumGame::Refuse(const Card& card) {
  StartRoutine(card->SetWrongSequence());
  StopSpeaking();
  Sounds::PlayIfNumber(card->AnswerText->text);
  Mistake();
}

// All that was added up, or what is left.
void SumGame::ShowAmount() {
  for (float delay = 0; auto& thing : Countables())
    if (thing->sprite)
      Tween::Jump(thing, thing->Position(), {.power = 0.5f, .duration = 0.3f}).SetDelay(delay += 0.11f);
}

Routine SumGame::RoundFinishedSequence() {
  _guideReacts ? CloseRound() : CloseRoundWithStar();
  _currentAnswer->SetCorrect();
  ShowAmount();
  ShowAnswer();
  if (_guideReacts) onCorrectAction();
  Sounds::Play(_tweaker.RFSuccessSound);
  co_await Seconds(_tweaker.RFDelayAfterSuccessSound);
  PraiseSum();
  co_await _speech;
  RoundStory::GoOn(*this, _roundsPlayed);
  if (_goal) Send(Countables(), _goal);  // until now they are what the sum says
  co_await ClearRound();
  co_await Seconds(_tweaker.RFDelayAfterCardFinishAnimations);
  if (_guideReacts) co_return co_await NextRoundOrCelebrate(_tweaker.RFDelayAfterCelebrate);
  NextRoundOrComplete();
}

void SumGame::PraiseWithChime(const Lines& reason) {
  PraiseRound(reason);
  if (RoundsRemain()) Sounds::Play(_tweaker.RFSuccessSound);
}

Routine SumGame::HideCards(Card except) {
  for (auto& card : _answerCardList) {
    if (card == except) continue;
    card->PlayFinishAnimation();
    co_await Seconds(_tweaker.RFCardFinishAnimationDelay);
  }
}

}  // namespace lumo::Educational::Maths
