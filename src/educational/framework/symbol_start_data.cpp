/*
 * Turns the start data of a letter, shape or number game into two lists of texts, so that one game
 * can serve several families. The game type alone decides how the data is read, so the two must
 * match.
 */
#include "educational/framework/symbol_start_data.h"

#include "educational/framework/start_data.h"

namespace lumo::Educational {

REGISTER_TYPE(ABCGamesStartData)
REGISTER_TYPE(ShapeGamesIDStartedData)

static std::vector<std::string> AsTexts(const std::vector<int>& numbers) {
  std::vector<std::string> texts;
  for (int number : numbers) texts.push_back(std::to_string(number));
  return texts;
}

Symbols Symbols::Of(const StartData& startData, GameType gameType) {
  if (gameType == GameType::ABC) {
    auto& letters = StartDataAs<ABCGamesStartData>(startData);
    return {PickForAPlay(letters.requiredLettersList, letters.LettersPerPlay), letters.optionalLettersList};
  }
  if (gameType == GameType::SHAPES) {
    auto& shapes = StartDataAs<ShapeGamesIDStartedData>(startData);
    return {shapes.RequiredShapesList, shapes.OptionalShapesLit};
  }
  // Whatever is neither letters nor shapes is read as numbers: 11 becomes "11".
  auto& numbers = StartDataAs<MathGamesStartData>(startData);
  return {AsTexts(numbers.requiredNumbersList), AsTexts(numbers.optionalNumbersList)};
}

}  // namespace lumo::Educational
