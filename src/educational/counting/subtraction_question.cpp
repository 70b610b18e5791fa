#include "educational/counting/subtraction_question.h"

namespace lumo::Educational::Counting {

REGISTER_TYPE(MathQuestionGenerator)
REGISTER_TYPE(QuestionContainer)
REGISTER_TYPE(BlockAnswersContainer)

static constexpr float kScaleTime = 0.2f;

template <class Fits>
static int DrawWhere(std::vector<int> pool, Fits fits) {
  std::erase_if(pool, [&](int number) { return number < 1 || !fits(number); });
  return Random::Element(pool);
}

QuestionStructure MathQuestionGenerator::GenerateSubtractionQuestion(const std::vector<int>& availableNumbersList,
                                                                     int maxAnswer, int answersCount,
                                                                     bool shuffleAnswers) {
  const std::vector<int>& pool = availableNumbersList;
  auto hasSmaller = [&](int number) {
    return std::ranges::any_of(pool, [=](int other) { return other >= 1 && other < number; });
  };
  int left = DrawWhere(pool, [&](int number) { return number < maxAnswer && hasSmaller(number); });
  int right = DrawWhere(pool, [&](int number) { return number < left; });
  std::vector<int> answers = {left - right};
  while (std::ssize(answers) < answersCount)
    answers.push_back(DrawWhere(pool, [&](int number) { return !Utils::Contains(answers, number); }));
  if (shuffleAnswers) Utils::Shuffle(answers);
  return {answers, left - right, left, right};
}

static Routine ScaleOneByOne(std::vector<Mover> things, float scale, Ref<AudioClip> sound, float delay) {
  for (auto& thing : things) {
    Sounds::Play(sound);
    Tween::Scale(thing, scale, kScaleTime);
    co_await Seconds(delay);
  }
}

// ---- the question

std::vector<Mover> QuestionContainer::Parts() const {
  return {_firstNumberText, _minusVisual, _secondNumberText, _equalsVisual, _differenceText};
}

void QuestionContainer::ResetScale() {
  for (auto& part : Parts()) part.transform->SetLocalScale(0);
}

void QuestionContainer::SetData(int firstNumber, int secondNumber, const std::string& difference) {
  _firstNumberText->text = std::to_string(firstNumber);
  _secondNumberText->text = std::to_string(secondNumber);
  _differenceText->text = difference;
}

Routine QuestionContainer::ScaleTo(float scale, Ref<AudioClip> sound, float delay) {
  co_await ScaleOneByOne(Parts(), scale, sound, delay);
  if (_differenceBackgroundObj) Tween::Scale(_differenceBackgroundObj, scale, kScaleTime);
}

Routine QuestionContainer::AnimateQuestionOutro(Ref<AudioClip> spawnSound, float delay) {
  co_await ScaleTo(0, spawnSound, delay);
  co_await Seconds(0.5f);
}

// ---- the answers

Ref<Addition::AnswerCard> BlockAnswersContainer::GetAnswerByObj(const Ref<SceneObject>& obj) const {
  auto found = std::ranges::find_if(_answersList, [&](auto& card) { return obj == card->object; });
  return found == _answersList.end() ? nullptr : *found;
}

void BlockAnswersContainer::ResetScale() {
  for (auto& card : _answersList) card->transform->SetLocalScale(0);
}

void BlockAnswersContainer::SetData(std::vector<int> numbers, const std::vector<ColorData>& colorDatas,
                                    int correctNumber) {
  _rightPlace.Next([&] {
    Utils::Shuffle(numbers);
    return std::ranges::find(numbers, correctNumber) - numbers.begin();
  });
  for (size_t i = 0; i < _answersList.size(); ++i)
    _answersList[i]->SetData(numbers.at(i), colorDatas.at(i), numbers.at(i) == correctNumber);
}

Routine BlockAnswersContainer::AnimateIntro(Ref<AudioClip> scaleSound, float delay) {
  return ScaleOneByOne({_answersList.begin(), _answersList.end()}, 1, scaleSound, delay);
}

Routine BlockAnswersContainer::AnimateOutro(Ref<AudioClip> scaleSound, float delay) {
  return ScaleOneByOne({_answersList.begin(), _answersList.end()}, 0, scaleSound, delay);
}

}  // namespace lumo::Educational::Counting
