#pragma once

#include "engine/player/player.h"

namespace lumo {

// A lobby behind a tile, with games of its own. It says itself how they are reached, so that the bench builds without
// it.
struct GameHost {
  std::function<std::vector<std::string>()> games;  // none unless such a lobby is open
  std::function<bool(Player&, const std::string& game)> walkTo;
};
inline GameHost gameHost;

// Likewise the balloon ride: it brings the ride that is open to its busiest moment. False if that doesn't come.
inline std::function<bool(Player&)> startRainAndBoost;

}  // namespace lumo
