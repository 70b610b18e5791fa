#include "educational/maths/addition/sums.h"

namespace lumo::Educational::Maths {

Lines Sum::AsQuestion() const {
  return {Sounds::Number(first), isSubtraction ? "fx_tx_minus" : "fx_tx_plus", Sounds::Number(second),
          "fx_tx_equals_to_what"};
}

Lines Sum::AsSentence() const {
  Lines lines = AsQuestion();
  lines.back() = "fx_tx_sums_equals";
  lines.push_back(Sounds::Number(Result()));
  return lines;
}

std::string Dots(int count, int pale) {
  constexpr int kRow = 5;
  std::string dots;
  for (int i = 0; i < count; ++i) {
    if (i > 0 && i % kRow == 0) dots += "<br>";
    if (i == count - pale) dots += "<color=#c3cddd>";
    dots += "•";
  }
  return dots;
}

std::vector<int> NumbersFrom(int least, int most) {
  std::vector<int> numbers;
  for (int number = least; number <= most; ++number) numbers.push_back(number);
  return numbers;
}

std::vector<int> Between(std::vector<int> pool, int least, int most) {
  std::erase_if(pool, [=](int number) { return number < least || number > most; });
  return pool;
}

static int DrawBetween(const std::vector<int>& pool, int least, int most) {
  const std::vector<int> numbers = Between(pool, least, most);
  return Random::Element(numbers);
}

Sum DrawAddition(const std::vector<int>& pool, int largestFirst, int largestResult) {
  int first = DrawBetween(pool, 0, largestFirst);
  return {first, DrawBetween(pool, 0, largestResult - first)};
}

Sum DrawSubtraction(const std::vector<int>& pool) {
  int first = DrawBetween(pool, 2, 10);
  return {first, DrawBetween(pool, 1, first - 1), true};
}

Sum SplitInTwo(int total) { return SplitInTwo(total, NumbersFrom(1, total - 1)); }

Sum SplitInTwo(int total, std::vector<int> pool) {
  std::erase_if(pool, [total, numbers = pool](int first) { return !Utils::Contains(numbers, total - first); });
  int first = Random::Element(pool);
  return {first, total - first};
}

std::vector<int> DrawAnswers(int answer, std::vector<int> pool, size_t count) {
  std::erase(pool, answer);
  std::vector<int> answers = Utils::GetElementsDistinctRandomly(pool, static_cast<int>(count) - 1);
  answers.push_back(answer);
  Utils::Shuffle(answers);
  return answers;
}

std::vector<Sum> DrawPictureSums(bool isSubtraction, size_t count) {
  std::vector<int> pool = NumbersFrom(2, 7);
  std::vector<Sum> sums;
  while (sums.size() < count) {
    int things = Utils::GetRandomElementAndRemove(pool);
    if (!isSubtraction) {
      sums.push_back(SplitInTwo(things));
      continue;
    }
    std::vector<int> takenAway = NumbersFrom(1, things - 1);
    if (!sums.empty()) {
      std::erase(takenAway, things - sums[0].Result());
      std::erase(takenAway, things - sums[0].first);  // four and two empty plates look like 4 - 2, too
    }
    if (takenAway.empty()) continue;
    sums.push_back({things, Random::Element(takenAway), true});
    std::erase(pool, sums[0].Result());
  }
  return sums;
}

}  // namespace lumo::Educational::Maths
