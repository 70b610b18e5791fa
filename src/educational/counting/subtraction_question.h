#pragma once

#include "educational/framework/fair_draw.h"
#include "educational/framework/items/answer_card.h"

// A subtraction, the row that shows it and the row of its answers.
namespace lumo::Educational::Counting {

struct QuestionStructure {
  std::vector<int> AvailableAnswersList;  // the right one among them
  int CorrectAnswer = 0, EquationLeftNumber = 0, EquationRightNumber = 0;
};

class MathQuestionGenerator : public Component {
  FIELDS(Component)
  // Both numbers and the wrong answers come from the pool; the left number is below `maxAnswer`. Throws when the pool
  // is too small.
  static QuestionStructure GenerateSubtractionQuestion(const std::vector<int>& availableNumbersList, int maxAnswer,
                                                       int answersCount, bool shuffleAnswers);
};

// Template "SubtractionRow": 5 - 2 = ?
class QuestionContainer : public Component {
  FIELDS(Component, _firstNumberText, _secondNumberText, _differenceText, _minusVisual, _equalsVisual,
         _differenceBackgroundObj)
  Ref<Label> _firstNumberText, _secondNumberText, _differenceText;
  Ref<SceneObject> _minusVisual, _equalsVisual;
  Ref<SceneObject> _differenceBackgroundObj;  // may be missing

  void ResetScale();
  void SetData(int firstNumber, int secondNumber, const std::string& difference);
  Routine AnimateQuestionIntro(Ref<AudioClip> spawnSound, float delay) { return ScaleTo(1, spawnSound, delay); }
  Routine AnimateQuestionOutro(Ref<AudioClip> spawnSound, float delay);

 private:
  std::vector<Mover> Parts() const;  // as they are read
  Routine ScaleTo(float scale, Ref<AudioClip> sound, float delay);
};

class BlockAnswersContainer : public Component {
  FIELDS(Component, _answersList)
  std::vector<Ref<Addition::AnswerCard>> _answersList;

  int AnswersCount() const { return static_cast<int>(_answersList.size()); }
  Ref<Addition::AnswerCard> GetAnswerByObj(const Ref<SceneObject>& obj) const;
  void ResetScale();
  void SetData(std::vector<int> numbers, const std::vector<ColorData>& colorDatas, int correctNumber);  // in any order
  Routine AnimateIntro(Ref<AudioClip> scaleSound, float delay);
  Routine AnimateOutro(Ref<AudioClip> scaleSound, float delay);

 private:
  FairDraw<std::ptrdiff_t> _rightPlace;
};

}  // namespace lumo::Educational::Counting
