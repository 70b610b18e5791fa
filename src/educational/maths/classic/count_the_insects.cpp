#include "educational/maths/classic/count_the_insects.h"

namespace lumo::Educational::Maths {

REGISTER_TYPE(Game_CountTheInsects)

void Game_CountTheInsects::Activate(const StartData& startData) {
  auto& numbers = StartDataAs<MathGamesStartData>(startData);
  _arrayRequiredNumbers = numbers.requiredNumbersList;
  _roundsToPlay = numbers.RoundsToPlay;
  Utils::Shuffle(SC_ArrayInsectData);
  CountInCrowdGame::Activate(startData);
}

// No number comes again before all were asked.
int Game_CountTheInsects::DrawAnswer() {
  std::vector<int> fresh = Utils::DistinctSubtractArrays(_arrayRequiredNumbers, _arrayPlayedNumbers);
  return _arrayPlayedNumbers.emplace_back(Random::Element(fresh.empty() ? _arrayRequiredNumbers : fresh));
}

CountInCrowdGame::Round Game_CountTheInsects::DealRound() {
  auto otherKind = [this]() -> DataItemInsect& {
    return SC_ArrayInsectData.at(static_cast<size_t>(Random::Range(1, static_cast<int>(SC_ArrayInsectData.size()))));
  };
  DataItemInsect& kind = SC_ArrayInsectData.front();
  std::swap(kind, otherKind());
  int answer = DrawAnswer(), dealt = 0;
  for (auto& insect : _crowd) insect->_sizer->SetSprite((dealt++ < answer ? kind : otherKind()).insectSprite);
  return {answer, _arrayRequiredNumbers.back(), LumoQuestion::OfSprite(kind.insectSprite), kind.introductionAudioClip,
          kind.InsectNameAudioClip};
}

}  // namespace lumo::Educational::Maths
