#pragma once

#include "educational/maths/question_game.h"

namespace lumo::Educational::Maths {

// An addition or a subtraction, and how the games come by theirs.
struct Sum {
  int first = 0, second = 0;
  bool isSubtraction = false;

  int Result() const { return isSubtraction ? first - second : first + second; }
  const char* Sign() const { return isSubtraction ? "-" : "+"; }
  Lines AsQuestion() const;  // "two plus one equals what?"
  Lines AsSentence() const;  // "two plus one equals three"
};

// As many dots as a number says, in rows of five, to be counted. The last `pale` ones are taken away.
std::string Dots(int count, int pale = 0);

std::vector<int> NumbersFrom(int least, int most);
std::vector<int> Between(std::vector<int> pool, int least, int most);

Sum DrawAddition(const std::vector<int>& pool, int largestFirst, int largestResult);
Sum DrawSubtraction(const std::vector<int>& pool);  // from ten at the most, and something is left
Sum SplitInTwo(int total);
Sum SplitInTwo(int total, std::vector<int> pool);  // into two numbers of the pool
// The answer and other numbers of the pool, all different, in any order.
std::vector<int> DrawAnswers(int answer, std::vector<int> pool, size_t count);
// What pictures of two to seven things show: the right one first. No other has its result.
std::vector<Sum> DrawPictureSums(bool isSubtraction, size_t count);

}  // namespace lumo::Educational::Maths
