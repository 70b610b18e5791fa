#pragma once

#include "educational/framework/fair_draw.h"
#include "educational/framework/items/answer_card.h"

// What the clock quizzes, the halves and the sorting cards share: of some cards one is right, and a tap on it ends the
// round.
namespace lumo::Educational::Shapes {

class OneRightCard : public Addition::AnswerCard {
 public:
  virtual void ShowCorrect();
  virtual void ShowWrong() { SetWrong(); }
  void ScaleTo(float scale, float duration, const Ref<AudioClip>& sound);
};

class OneRightCardGame : public EducationalGames_GameBase {
  FIELDS(EducationalGames_GameBase, _clickDetector, _itemCardsList, _roundsToPlay)
  void Activate(const StartData& startData) override;
  std::optional<Move> NextMove() const override;

 protected:
  OneRightCardGame() {
    _help = {.until = Help::Until::Game, .word = "fx_tx_try_again", .wordAfter = 0.5f, .guideIsSad = false};
  }
  virtual Routine RoundStartSequence() = 0;  // deals the cards, and opens the round
  virtual Routine RoundEndSequence() = 0;    // begins with the right tap
  void StartRound();
  Routine NextRoundOrFinish();  // the last star is seen to light up
  Ref<OneRightCard> DrawRightCard() { return _rightCard.Of(_itemCardsList); }
  Ref<OneRightCard> CorrectCard() const;

  std::vector<Ref<OneRightCard>> _itemCardsList;
  int _roundsToPlay = 6, _roundsPlayed = 0;

 private:
  void CheckCardHit(Ref<Clickable> clickable);

  Ref<ClickDetector> _clickDetector;
  FairDraw<Ref<OneRightCard>> _rightCard;
};

}  // namespace lumo::Educational::Shapes
