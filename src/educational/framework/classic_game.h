#pragma once

#include "educational/framework/start_data.h"
#include "educational/framework/tap_reading_game.h"

namespace lumo::Educational {

// All required ones, filled up to `count` with draws from the optional ones, shuffled.
template <class T>
std::vector<T> FillUp(std::vector<T> required, const std::vector<T>& optional, size_t count) {
  while (required.size() < count) required.push_back(Random::Element(optional));
  Utils::Shuffle(required);
  return required;
}

// The same for what rounds ask: nothing comes again while there is something new, nor twice running if it can be
// helped. The required ones stand from easy to hard, and the first round is one of their easier half.
template <class T>
std::vector<T> DrawRounds(std::vector<T> required, const std::vector<T>& optional, size_t count) {
  const std::vector<T> easy(required.begin(), required.begin() + (std::ssize(required) + 1) / 2);
  std::vector<T> fresh = Utils::DistinctSubtractArrays(optional, required);
  while (required.size() < count && !fresh.empty()) required.push_back(Utils::GetRandomElementAndRemove(fresh));
  std::vector<T> rounds = FillUp(required, optional, count);
  auto isWell = [&] {
    return Utils::Contains(easy, rounds.front()) && std::ranges::adjacent_find(rounds) == rounds.end();
  };
  for (int tries = 0; tries < 40 && !rounds.empty() && !isWell(); ++tries) Utils::Shuffle(rounds);
  return rounds;
}

// The frame of the games that read taps and judge drops themselves.
class ClassicGame : public TapReadingGame {
  FIELDS(TapReadingGame, _gameType)

 protected:
  // By the narrator in letter games, else by the guide: Line("well_done"), Line("3").
  std::string Line(const std::string& what) const;
  std::string Praise() const;
  Routine Celebrate(float seconds);  // and then complete

  GameType _gameType = GameType::MATH;
};

}  // namespace lumo::Educational
