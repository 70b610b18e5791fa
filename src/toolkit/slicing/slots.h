#pragma once

#include <vector>

#include "engine/core/math.h"

// Where pieces wait around the thing that they make. A slot is a code: x names a band of the screen, y is -1 at the
// bottom and 1 at the top. How high that is, each puzzle says itself.
namespace lumo::Slots {

std::vector<Vec2> For(size_t pieces);  // 2 to 10; for any other number one slot, in the middle

// -1 and 1: the middle of the free band beside the element; 0: its centre; the halves: half way to its edges.
float WorldX(float code, const Rect& view, const Rect& element);

}  // namespace lumo::Slots
