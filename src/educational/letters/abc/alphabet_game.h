#pragma once

#include "educational/framework/items/keepsakes.h"
#include "educational/framework/items/sliding_fingers.h"
#include "educational/letters/letter_rounds.h"

namespace lumo::Educational::Letters {

// A game about the letters' names and their two cases.
class AlphabetGame : public EducationalGames_GameBase {
 protected:
  AlphabetGame() { _help = {.until = Help::Until::Game, .word = "fx_tx_tessa_try_again"}; }
  void TakeLetters(const StartData& startData);

  LetterList _arrayRequiredSymbols, _arraySymbolsToPlay;
};

// One round for each letter, which is to be popped among others on balloons.
class LetterBalloonGame : public AlphabetGame {
  FIELDS(AlphabetGame, SC_ArrayAnswers, SC_CorrectParticles, _keepsakes)
  std::vector<Ref<ItemAnswerBalloon>> SC_ArrayAnswers;
  std::string _currentAnswer;

  void Activate(const StartData& startData) override;
  std::optional<Move> NextMove() const override;
  void OnUpdate() override;

 protected:
  virtual Routine ShowQuestion() = 0;             // and the balloons
  virtual std::string AskedLine() const = 0;      // says the word or the letter in question
  virtual Routine ShowAnswer(Vec3 poppedAt) = 0;  // and clear the question away
  virtual Routine TakeLeave() = 0;                // after the cheer
  virtual void Touched(const Ref<Collider>& collider) = 0;
  Routine DealBalloons(Ref<AudioClip> sound, float delay);
  void LetBalloonsGo();
  bool IsLastRound() const { return _playedRoundCount == static_cast<int>(_arraySymbolsToPlay.size()); }

  int _playedRoundCount = 0;
  Ref<Keepsakes> _keepsakes;  // one for each round

 private:
  Routine StartGameSequence();
  Routine FinishRoundSequence(Vec3 poppedAt);
  void TouchAt(Vec2 point, int finger);
  void RepeatQuestion() override;

  Ref<ItemParticleSystem> SC_CorrectParticles;
  SlidingFingers _fingers;
};

}  // namespace lumo::Educational::Letters
