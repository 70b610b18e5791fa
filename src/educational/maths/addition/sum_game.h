#pragma once

#include "educational/framework/fair_draw.h"
#include "educational/framework/items/answer_card.h"
#include "educational/maths/addition/sums.h"

namespace lumo::Educational::Maths {

struct SumGameTD {
  float SGAnswerCardDelay = 0.2f, SGCardAnimationDuration = 0.3f, SGCardAnimationDelay = 0.3f;
  float RFDelayAfterSuccessSound = 1.4f, RFCardFinishAnimationDelay = 0.15f, RFDelayAfterCardFinishAnimations = 0.5f,
        RFDelayAfterCelebrate = 4.5f;
  Ref<AudioClip> SGCardAnimationSound, RFSuccessSound;
  RECORD(SGAnswerCardDelay, SGCardAnimationDuration, SGCardAnimationSound, SGCardAnimationDelay, RFSuccessSound,
         RFDelayAfterSuccessSound, RFCardFinishAnimationDelay, RFDelayAfterCardFinishAnimations, RFDelayAfterCelebrate)
};

// A sum is shown, and the child taps the card with its result. The games differ in how they show it.
class SumGame : public QuestionGame {
  FIELDS(QuestionGame, _answerCardList, _colorDataList, _numbersList, _questionMark, _goal, _guideReacts, _tweaker)

 protected:
  using Card = Ref<Addition::AnswerCard>;

  virtual Sum DrawSum() = 0;
  virtual Routine ShowSum() = 0;
  virtual void ShowAnswer() = 0;
  virtual Routine ClearRound() = 0;  // the sum and the cards go
  virtual void DealCards();
  virtual std::vector<Ref<SpriteRenderer>> Countables() const { return {}; }  // a tap counts them

  virtual void PraiseSum() { PraiseWithChime(_sum.AsSentence()); }  // a moment after the right answer
  void PraiseWithChime(const Lines& reason = {});
  Routine HideCards(Card except = nullptr);

  Sum _sum;
  Card _currentAnswer;
  std::vector<Card> _answerCardList;
  std::vector<int> _numbersList;
  Ref<Transform> _questionMark;
  SumGameTD _tweaker;

 private:
  Routine StartSequence() override;
  std::vector<Mover> ThingsToCount() const override;
  void ProcessClick(Vec2 point) override;
  std::optional<Move> NextMove() const override {
    return Move{.from = _currentAnswer->Position(), .glow = _currentAnswer->_helperGlow};
  }
  void Refuse(const Card& card);
  Routine RoundFinishedSequence();
  void ShowAmount();

  FairDraw<Card> _rightCard;
  std::vector<Ref<SpriteRenderer>> _counted;  // in the order of the taps
  Ref<Transform> _goal;                       // who gets what was counted, if anybody
  std::vector<ColorData> _colorDataList;
  bool _guideReacts = true;
};

}  // namespace lumo::Educational::Maths
