#pragma once

#include "balloon/minigames/mini_game_base.h"

namespace lumo::BalloonAdventure {

// In each turn two boxes and two balloons come in two of the colours that were just popped.
class Minigame_ColorsSize : public MiniGameBase {
 public:
  struct Pair {
    std::array<DataElement, 2> colors;
    Ref<Sprite> Icon;  // on both balloons
  };
  FIELDS(MiniGameBase)
  // One for each of at least three balloons: each is first once, and lends its picture once.
  static std::vector<Pair> MakePairs(Elements balloons);

 private:
  Routine Arrive() override;
  Routine SpawnStuff();
  void Scored(const Ref<ItemPlace>& place) override;
  Routine NextTurn();

  std::vector<Pair> _balloonsData;
  size_t _nextBalloonDataIndex = 0;
};

}  // namespace lumo::BalloonAdventure
