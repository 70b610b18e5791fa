#pragma once

#include "child.h"

namespace lumo {

// Prints how long a frame lasts at most while the helpful child plays the whole game, drawn as on a screen.
void TellLongestFrame(const ListedGame& game);

}  // namespace lumo
