#pragma once

#include "educational/framework/items/keepsakes.h"
#include "educational/maths/classic/math_balloon.h"

namespace lumo::Educational::Maths {

struct PickSimilarNumbersTD {
  std::string GSBalloonSpawnSound = "fx_pop1", RFBalloonFlyAwaySound = "fx_swoosh1";
  float GSDelayAfterEachBalloonSpawn = 0.15f, GSDelayAfterIntroductionAudio = 0.1f;
  float RFStartDelay = 0.8f, RFDelayAfterBalloonFlyAway = 0, RFGreatJobTextAnimationDuration = 0.4f;
  float RFDelayAfterGreatJobAnimation = 0.3f, RFDelayAfterQuestionHide = 1.3f;
  RECORD(GSBalloonSpawnSound, RFBalloonFlyAwaySound, GSDelayAfterEachBalloonSpawn, GSDelayAfterIntroductionAudio,
         RFStartDelay, RFDelayAfterBalloonFlyAway, RFGreatJobTextAnimationDuration, RFDelayAfterGreatJobAnimation,
         RFDelayAfterQuestionHide)
};

// A number or a letter is named: pop every balloon that shows it.
class Game_PickSimilarNumbers : public BalloonPickGame {
  FIELDS(BalloonPickGame, _tweaker, _hasDuplicateAnswers, _minCorrectAnswer, _maxCorrectAnswer, _useArrayCount,
         _waitForQuestion, _amount, _ride)
  Game_PickSimilarNumbers() { _help = {.idle = Help::Idle::Each, .until = Help::Until::Round}; }
  void Activate(const StartData& startData) override;

 private:
  void PlayQuestionAudio() override { Sounds::Play(gameIntroductionAudio()); }  // at any time
  Routine StartSequence();
  Routine RoundFinishedSequence() override;
  void ShowAmount();
  bool IsAsked(const Ref<ItemMathBalloon>& balloon) const override { return balloon->Symbol() == _asked; }
  void PopBalloon(const Ref<ItemMathBalloon>& balloon) override;
  std::vector<std::string> DrawBalloonSymbols() const;
  std::string AskedLine() const override;
  void PlayCurrentSymbolAudio() { Sounds::Play(AskedLine()); }

  PickSimilarNumbersTD _tweaker;
  bool _hasDuplicateAnswers = false;
  bool _useArrayCount = true;     // a round for every symbol; else as many as the start data or the template says
  bool _waitForQuestion = false;  // until the bubble is open, for popped symbols to fly into
  int _minCorrectAnswer = 2, _maxCorrectAnswer = 4;  // the latter is left out
  Ref<Keepsakes> _amount;                            // at the end of a round as many come as the number says
  Ref<Animator> _ride;                               // gets "Turn" at the end: a wheel, a bath
  std::vector<std::string> _arraySymbolsToPlay;
  std::string _asked;
};

}  // namespace lumo::Educational::Maths
