/*
 * Plays rounds of adding or taking away, with pictures to count under the written numbers. ShowSum
 * fills both groups from _sum, and for a difference TakeAway then moves pictures from the end of
 * the first group to the second. Countables relies on that choice of the end. ShowAnswer flies the
 * right card away from its place, and the next DealCards brings it back.
 */
#include "educational/framework/items/motions.h"
#include "educational/maths/addition/sum_game.h"
#include "educational/maths/classic/picture_group.h"

namespace lumo::Educational::Maths {

// A sum or a difference is written on a board, with things to count below its numbers, and the right card flies into
// the question mark's place.
class Game_AddTwoNumbers : public SumGame {
  FIELDS(SumGame, _questionTexts, _amounts, _countedThing, _bell, _isSubtraction, SGNumbersAnimationDelay,
         SGNumbersAnimationSound, SGTextAnimationDuration, RFAnswerCardAnimation)
  Game_AddTwoNumbers() {
    _reportsWhenOpen = true;
    _asksEvery = 1;
  }

  void RepeatQuestion() override {
    const Lines introduction{gameIntroductionAudio()->name};
    Ask(_roundsPlayed == 0 ? Utils::GetMergedArray(introduction, _sum.AsQuestion()) : _sum.AsQuestion());
  }

 private:
  Sum DrawSum() override { return _isSubtraction ? DrawSubtraction(_numbersList) : DrawAddition(_numbersList, 8, 10); }

  // Here the cards are coloured, and their numbers white.
  void DealCards() override {
    // The card from the round before still lies where the question mark was. It has to go home
    // before the base class deals, since _currentAnswer and _answerHome may then stand for another
    // card.
    if (_currentAnswer) _currentAnswer->SetPosition(_answerHome);
    SumGame::DealCards();
    _answerHome = _currentAnswer->Position();
    // The text's colour moves to the background and white takes its place. Each deal needs a
    // coloured text to start from: a white one would make the whole card white.
    for (auto& card : _answerCardList)
      card->_backgroundImage->color = std::exchange(card->AnswerText->color, Color::White);
  }

  Routine ShowSum() override {
    _questionTexts.at(0)->text = std::to_string(_sum.first);
    _questionTexts.at(1)->text = _sum.Sign();
    _questionTexts.at(2)->text = std::to_string(_sum.second);
    _amounts.at(0)->Show(_countedThing, _sum.first);
    _amounts.at(1)->Show(_countedThing, _sum.second);
    // The second group of a difference stays hidden until TakeAway brings its pictures in one by
    // one.
    for (auto& thing : _amounts[1]->Pictures()) thing->SetActive(!_isSubtraction);
    co_await Seconds(SGNumbersAnimationDelay);
    co_await ScaleTexts(1, SGNumbersAnimationSound);
    if (_isSubtraction) TakeAway();
    co_await Seconds(SGNumbersAnimationDelay);
    Pop(_questionMark, 1, SGTextAnimationDuration, SGNumbersAnimationSound);
  }

  // What is taken away goes below its own number and pales there: the strong ones are left to be counted.
  void TakeAway() {
    constexpr float kFlight = 0.5f, kPale = 0.4f;
    auto &all = _amounts.at(0)->Pictures(), &taken = _amounts.at(1)->Pictures();
    for (size_t i = 0; i < taken.size(); ++i) {
      // Counts from the end: with 7 and 3 pictures the shades are 4, 5 and 6. More taken than
      // there are would wrap the unsigned index, and at() would throw.
      const Ref<SpriteRenderer>& shade = all.at(all.size() - taken.size() + i);
      // The picture's own place is noted first, because it is about to be put on top of its shade
      // and has to jump back from there.
      Vec3 place = taken[i]->transform->LocalPosition();
      taken[i]->SetActive(true);
      taken[i]->transform->SetLocalScale(shade->transform->LocalScale());
      taken[i]->SetPosition(shade->Position());
      Tween::JumpLocal(taken[i], place, {.power = 1, .duration = kFlight});
      Tween::Fade(taken[i], kPale, kFlight).SetDelay(kFlight);
      shade->SetAlpha(0.12f);
    }
  }

  // Of a difference, what is left.
  std::vector<Ref<SpriteRenderer>> Countables() const override {
    std::vector<Ref<SpriteRenderer>> things = _amounts.at(0)->Pictures();
    if (_isSubtraction)
      things.resize(static_cast<size_t>(_sum.Result()));
    else
      std::ranges::copy(_amounts.at(1)->Pictures(), std::back_inserter(things));
    return things;
  }

  void ShowAnswer() override {
    ReportProgress();
    Rock(_bell, 25).SetLoops(3);
    Sounds::Play("fx_play_bell");
    Tween::Scale(_questionMark, 0.0f, SGTextAnimationDuration);
    // Ends whatever still moves the card, so that it can't pull against the flight; this has to
    // precede the two new tweens.
    Tween::KillTarget(_currentAnswer->transform);
    Tween::Scale(_currentAnswer, 0.6f, RFAnswerCardAnimation);
    Tween::Move(_currentAnswer, _questionMark->Position(), RFAnswerCardAnimation);
  }

  Routine ClearRound() override {
    co_await ScaleTexts(0, "fx_page15");
    _currentAnswer->PlayFinishAnimation();
    co_await Seconds(0.4f);
    co_await HideCards(_currentAnswer);
  }

  void ForceHelper() override {
    // The first mistake brings no forced help; from a count of 2 on, the base class decides.
    if (_totalMistakesCount > 1) SumGame::ForceHelper();
  }

  Routine ScaleTexts(float scale, Sounds::Sound sound) {
    for (auto& text : _questionTexts) {
      Pop(text, scale, SGTextAnimationDuration, sound);
      // The wait follows the last text too: four texts at 0.25 s hold the caller for a second.
      co_await Seconds(SGNumbersAnimationDelay);
    }
  }

  std::vector<Ref<Label>> _questionTexts;   // first number, sign, second number, equals
  std::vector<Ref<PictureGroup>> _amounts;  // below the numbers
  Ref<Sprite> _countedThing;
  Ref<Transform> _bell;
  bool _isSubtraction = false;
  float SGNumbersAnimationDelay = 0.25f, SGTextAnimationDuration = 0.25f, RFAnswerCardAnimation = 0.45f;
  Ref<AudioClip> SGNumbersAnimationSound;
  Vec3 _answerHome;
};
REGISTER_TYPE(Game_AddTwoNumbers)

}  // namespace lumo::Educational::Maths
