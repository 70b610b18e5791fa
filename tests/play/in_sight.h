#pragma once

#include <string>

// Who only watches must not stand in front of what is touched, counted or celebrated: the guide and his bubble, the
// animals that come to watch, the way out, a title and the party's balloons. Whenever the helpful child is about to
// answer, and as the party begins, its screen is looked at.

namespace lumo {

// What of the game is hidden by more than a tenth, and by whom; or nothing.
std::string FindHidden();

}  // namespace lumo
