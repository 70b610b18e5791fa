#include "educational/maths/addition/sum_game.h"

namespace lumo::Educational::Maths {

// A sum or a difference is written on a board, and the right card flies into the question mark's place.
class Game_AddTwoNumbers : public SumGame {
  FIELDS(SumGame, _questionTexts, _dots, _isSubtraction, SGNumbersAnimationDelay, SGNumbersAnimationSound,
         SGTextAnimationDuration, RFAnswerCardAnimation)
  Game_AddTwoNumbers() { _reportsWhenOpen = true; }

 private:
  Sum DrawSum() override { return _isSubtraction ? DrawSubtraction(_numbersList) : DrawAddition(_numbersList, 8, 10); }

  // Here the cards are coloured, and their numbers white.
  void DealCards() override {
    if (_currentAnswer) _currentAnswer->SetPosition(_answerHome);
    SumGame::DealCards();
    _answerHome = _currentAnswer->Position();
    for (auto& card : _answerCardList)
      card->_backgroundImage->color = std::exchange(card->AnswerText->color, Color::White);
  }

  Routine ShowSum() override {
    _questionTexts.at(0)->text = std::to_string(_sum.first);
    _questionTexts.at(1)->text = _sum.Sign();
    _questionTexts.at(2)->text = std::to_string(_sum.second);
    _dots.at(0)->text = Dots(_sum.first, _isSubtraction ? _sum.second : 0);
    _dots.at(1)->text = Dots(_sum.second, _isSubtraction ? _sum.second : 0);
    co_await Seconds(SGNumbersAnimationDelay);
    co_await ScaleTexts(1, SGNumbersAnimationSound);
    co_await Seconds(SGNumbersAnimationDelay);
    Pop(_questionMark, 1, SGTextAnimationDuration, SGNumbersAnimationSound);
  }

  void ShowAnswer() override {
    ReportProgress();
    Tween::Scale(_questionMark, 0.0f, SGTextAnimationDuration);
    Tween::KillTarget(_currentAnswer->transform);
    Tween::Scale(_currentAnswer, 0.6f, RFAnswerCardAnimation);
    Tween::Move(_currentAnswer, _questionMark->Position(), RFAnswerCardAnimation);
  }

  Routine ClearRound() override {
    PraiseWithChime();
    co_await ScaleTexts(0, "fx_page15");
    _currentAnswer->PlayFinishAnimation();
    co_await Seconds(0.4f);
    co_await HideCards(_currentAnswer);
  }

  bool OnMistake(bool) override {
    if (_totalMistakesCount > 1) ForceHelper();
    return true;
  }

  Routine ScaleTexts(float scale, Sounds::Sound sound) {
    for (auto& text : _questionTexts) {
      Pop(text, scale, SGTextAnimationDuration, sound);
      co_await Seconds(SGNumbersAnimationDelay);
    }
  }

  std::vector<Ref<Label>> _questionTexts;  // first number, sign, second number, equals
  std::vector<Ref<Label>> _dots;           // below the numbers
  bool _isSubtraction = false;
  float SGNumbersAnimationDelay = 0.25f, SGTextAnimationDuration = 0.25f, RFAnswerCardAnimation = 0.45f;
  Ref<AudioClip> SGNumbersAnimationSound;
  Vec3 _answerHome;
};
REGISTER_TYPE(Game_AddTwoNumbers)

}  // namespace lumo::Educational::Maths
