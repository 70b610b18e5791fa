#pragma once

#include "balloon/minigames/mini_game_base.h"

namespace lumo::BalloonAdventure {

// Red boxes come in a row, the biggest first, and every balloon goes into the box of its size.
class Minigame_SizesColors : public MiniGameBase {
  FIELDS(MiniGameBase)

 protected:
  Routine Arrive() override;

 private:
  void LineUpBoxes();
};

// The same with pictures from the balloons that were just popped; a box names the one that it gets.
class Minigame_Sizes : public Minigame_SizesColors {
  FIELDS(Minigame_SizesColors)

 private:
  Routine Arrive() override;
};

}  // namespace lumo::BalloonAdventure
