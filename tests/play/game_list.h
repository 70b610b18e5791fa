#pragma once

#include "child.h"

namespace lumo {

// Both leave this process as it was: no app has run in it afterwards.
std::vector<ListedGame> ListGames();
ListedGame FindGame(const std::string& path);  // throws when there is none

std::string PathOf(const ListedGame& game);  // "Module/Tile" or "Module/Tile/Hosted"

// All that was said about the game; what hangs on classes inside it only once it is open.
HowToPlay RulesFor(const ListedGame& game, bool isOpen);

// What the work returns, done in a copy of this process; throws when that fails.
std::string InOwnProcess(const std::function<std::string()>& work);

}  // namespace lumo
