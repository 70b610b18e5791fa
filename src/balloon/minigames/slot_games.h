#pragma once

#include "balloon/minigames/mini_game_base.h"

namespace lumo::BalloonAdventure {

// Two games in which slots pop up in a row and every piece goes onto its own.

// The slots show the letters that were just popped, in their order.
class Minigame_Letters : public MiniGameBase {
  FIELDS(MiniGameBase)

 private:
  Routine Arrive() override;
};

// The slots are outlines in the colours that were just popped. Nobody says what to do: each names its colour.
class Minigame_ColorsSilhouette : public MiniGameBase {
  FIELDS(MiniGameBase)

 private:
  Routine Arrive() override;
};

}  // namespace lumo::BalloonAdventure
