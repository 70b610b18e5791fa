#include "educational/maths/addition/sum_game.h"

namespace lumo::Educational::Maths {

struct DiceData {
  Ref<Sprite> DiceImage;
  int DiceValue = 0;
  RECORD(DiceImage, DiceValue)
};

// Two dice with different faces are rolled for each round.
class Game_AddTwoDice : public SumGame {
  FIELDS(SumGame, _dice, _diceDataList, _fullQuestion, SGQuestionAnimationDuration, SGQuestionAnimationSound,
         SGDiceAnimationDurtation, SGDiceAnimationSound, SGDiceRotationAngle, RFQuestionMarkAnimation,
         RFTextMoveAnimationTime)
  Game_AddTwoDice() { ReportOnlyWhenOpen(); }

 private:
  Sum DrawSum() override {
    Utils::Shuffle(_diceDataList);
    return {_diceDataList.at(0).DiceValue, _diceDataList.at(1).DiceValue};
  }

  Routine ShowSum() override {
    Tween::Scale(_questionMark, 1, RFQuestionMarkAnimation);
    for (size_t i = 0; i < _dice.size(); ++i) _dice[i]->sprite = _diceDataList.at(i).DiceImage;
    if (_roundsPlayed == 0) {
      Pop(_fullQuestion, 1, SGQuestionAnimationDuration, SGQuestionAnimationSound);
      co_return;
    }
    Sounds::Play(SGDiceAnimationSound);
    for (auto& die : _dice) Tween::Rotate(die, {0, 0, SGDiceRotationAngle}, SGDiceAnimationDurtation, TurnMode::Add);
  }

  void ShowAnswer() override {
    _currentAnswer->StartWinNumberAnimationSequence(RFTextMoveAnimationTime, 0, nullptr, _questionMark);
    Tween::Scale(_questionMark, 0.0f, RFQuestionMarkAnimation);
  }

  Routine ClearRound() override {
    PraiseWithChime();
    co_await HideCards();
    if (!RoundsRemain()) Pop(_fullQuestion, 0, _tweaker.SGCardAnimationDuration, _tweaker.SGCardAnimationSound);
  }

  std::vector<Ref<SpriteRenderer>> _dice;
  std::vector<DiceData> _diceDataList;
  Ref<Transform> _fullQuestion;
  Ref<AudioClip> SGQuestionAnimationSound, SGDiceAnimationSound;
  float SGQuestionAnimationDuration = 0.5f, SGDiceAnimationDurtation = 0.7f, SGDiceRotationAngle = -720;
  float RFQuestionMarkAnimation = 0.3f, RFTextMoveAnimationTime = 0.45f;
};
REGISTER_TYPE(Game_AddTwoDice)

}  // namespace lumo::Educational::Maths
