#pragma once

#include <vector>

#include "engine/core/math.h"

namespace lumo {

class Picture;

// A part of a large picture in which something is seen.
struct SeenPart {
  Vec2 min, max;  // 0 to 1 from the top left
  bool hides;     // all that lies behind it
};

// Those that hide come first.
std::vector<SeenPart> SeenPartsOf(const Picture& picture);

}  // namespace lumo
