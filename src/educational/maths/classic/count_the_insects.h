#pragma once

#include "educational/framework/count_and_answer.h"

namespace lumo::Educational::Maths {

struct DataItemInsect {
  std::string introductionAudioClip, InsectNameAudioClip;
  Ref<Sprite> insectSprite;
  RECORD(introductionAudioClip, InsectNameAudioClip, insectSprite)
};

// How many bees are there among the insects?
class Game_CountTheInsects : public CountInCrowdGame {
  FIELDS(CountInCrowdGame, SC_ArrayInsectData)
  void Activate(const StartData& startData) override;

 private:
  Round DealRound() override;
  int DrawAnswer();

  std::vector<DataItemInsect> SC_ArrayInsectData;  // the asked kind is kept first
  std::vector<int> _arrayRequiredNumbers, _arrayPlayedNumbers;
};

}  // namespace lumo::Educational::Maths
