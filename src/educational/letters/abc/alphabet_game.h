#pragma once

#include "educational/framework/items/sliding_fingers.h"
#include "educational/letters/letter_rounds.h"

namespace lumo::Educational::Letters {

inline constexpr const char* kDraggingSound = "fx_sparklesdrag";

// A game about the letters' names and their two cases.
class AlphabetGame : public EducationalGames_GameBase {
  FIELDS(EducationalGames_GameBase, _lettersPerPlay)

 protected:
  void TakeLetters(const StartData& startData);
  void AnswerMistake();

  int _lettersPerPlay = 5;  // of a longer list, each play takes others
  LetterList _arrayRequiredSymbols, _arraySymbolsToPlay;
};

// One round for each letter, which is to be popped among others on balloons.
class LetterBalloonGame : public AlphabetGame {
  FIELDS(AlphabetGame, SC_ArrayAnswers, SC_CorrectParticles)
  std::vector<Ref<ItemAnswerBalloon>> SC_ArrayAnswers;
  std::string _currentAnswer;

  void Activate(const StartData& startData) override;
  void CallHelper(bool isForced) override;
  void OnUpdate() override;

 protected:
  virtual Routine ShowQuestion() = 0;
  virtual std::string AskedLine() const = 0;      // says the word or the letter in question
  virtual Routine ShowAnswer(Vec3 poppedAt) = 0;  // and clear the question away
  virtual void Touched(const Ref<Collider>& collider) = 0;
  void LetBalloonsGo();
  bool IsLastRound() const { return _playedRoundCount == static_cast<int>(_arraySymbolsToPlay.size()); }

  int _playedRoundCount = 0;

 private:
  Routine StartGameSequence();
  Routine FinishRoundSequence(Vec3 poppedAt);
  void TouchAt(Vec2 point, int finger);
  void PlayQuestionAudio() override;
  Routine AskAgain();

  Ref<ItemParticleSystem> SC_CorrectParticles;
  RoutineHandle _asking;
  SlidingFingers _fingers;
};

}  // namespace lumo::Educational::Letters
