#pragma once

#include "child.h"

namespace lumo {

// Both run the app for a moment, so they are asked before another run.
std::vector<ListedGame> ListGames();
ListedGame FindGame(const std::string& path);  // throws when there is none

std::string PathOf(const ListedGame& game);  // "Module/Tile" or "Module/Tile/Hosted"

// All that was said about the game; what hangs on classes inside it only once it is open.
HowToPlay RulesFor(const ListedGame& game, bool isOpen);

}  // namespace lumo
