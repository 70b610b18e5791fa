#pragma once

#include "educational/framework/game_base.h"

// Start data of the letter and shape games, which the games that serve several families read too.
namespace lumo::Educational {

class ABCGamesStartData : public EducationalGamesStartData {
  FIELDS(EducationalGamesStartData, requiredLettersList, optionalLettersList, LettersPerPlay)
  std::vector<std::string> requiredLettersList, optionalLettersList;
  int LettersPerPlay = 0;  // where each play asks for some of them only
};

class ShapeGamesIDStartedData : public EducationalGamesStartData {
  FIELDS(EducationalGamesStartData, IsDefault, roundsToPlay, RequiredShapesList, OptionalShapesLit)
  bool IsDefault = false;  // sides are asked for, not corners
  int roundsToPlay = 5;
  std::vector<std::string> RequiredShapesList, OptionalShapesLit;
};

// The letters, pictures or rounds of one play: so many of the list, by chance, in the list's order; 0 stands for all.
template <class T>
std::vector<T> PickForAPlay(std::vector<T> list, int count) {
  while (count > 0 && std::ssize(list) > count) Utils::GetRandomElementAndRemove(list);
  return list;
}

// Letters, shapes or numbers, as texts.
struct Symbols {
  std::vector<std::string> required, optional;
  static Symbols Of(const StartData& startData, GameType gameType);
};

}  // namespace lumo::Educational
