#pragma once

#include "educational/counting/subtraction_hints.h"
#include "educational/counting/subtraction_question.h"
#include "educational/maths/addition/sums.h"

// A subtraction is written and shown as a picture; the child taps the card that says how many are left.
namespace lumo::Educational::Counting {

struct Game_SubtractWithPictureTD {
  Ref<AudioClip> SpawnSound;
  float DelayBetweenSpawns = 0, DelayBetweenDespawns = 0, EndingDelay = 0;
  RECORD(SpawnSound, DelayBetweenSpawns, DelayBetweenDespawns, EndingDelay)
};

class Game_SubtractWithPicture : public EducationalGames_GameBase {
  FIELDS(EducationalGames_GameBase, _tweaker, _clickDetector, _questionContainer, _blockAnswersContainer, _hintBase,
         _colorDataList, _allTMPsThatShouldChangeColors, _firstNumberRangeToAskMin, _firstNumberRangeToAskMax,
         _roundsToPlay, _differenceBackgroundObj, _maxAnswer, _hop, _prizes)
  void Warmup(const StartData& startData) override;
  void Activate(const StartData& startData) override;
  std::optional<Move> NextMove() const override;

 private:
  Routine StartSequence();
  void AssignQuestionData();
  void SetRandomColor();
  void ClickDetectedEvent(Ref<Clickable> clickable);
  void OnWin(const Ref<Addition::AnswerCard>& itemAnswer);
  Routine RoundFinishSequence();
  Maths::Sum WrittenSum() const;
  std::vector<Ref<Transform>> WhatIsLeft() const;
  std::vector<Mover> ThingsToCount() const override;
  void ShowWhatIsLeft();
  Routine GameFinishSequence();
  void SetRoundOpen(bool open) override;
  void WriteQuestion(const std::string& difference);

  Game_SubtractWithPictureTD _tweaker;
  Ref<ClickDetector> _clickDetector;
  Ref<QuestionContainer> _questionContainer;
  Ref<BlockAnswersContainer> _blockAnswersContainer;
  Ref<HintContainerBase> _hintBase;
  std::vector<ColorData> _colorDataList;
  std::vector<Ref<Label>> _allTMPsThatShouldChangeColors;
  int _firstNumberRangeToAskMin = 2, _firstNumberRangeToAskMax = 6;  // the pool, without its end
  int _maxAnswer = 5;                                                // the left number is below it
  int _roundsToPlay = 4, _roundsPlayed = 0;
  float _hop = 0.6f;  // of what is left; what hangs bobs down
  Ref<SceneObject> _differenceBackgroundObj;
  Ref<Transform> _prizes;  // come when the last sum has gone
  std::vector<int> _answersPoolList;
  QuestionStructure _currentQuestion;
};

}  // namespace lumo::Educational::Counting
