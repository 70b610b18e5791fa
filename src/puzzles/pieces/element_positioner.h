#pragma once

#include "engine/core/math.h"

namespace lumo::Puzzles {

// Where number `id` of `count` things waits around an item whose bounds are `element`.
struct ElementPositioner {
  static Vec2 PositionElement(const Rect& view, const Rect& element, size_t count, size_t id);
};
// Likewise for a few things to choose from, which wait above it.
struct ElementPositionerCutOut {
  static Vec2 PositionElement(const Rect& view, const Rect& element, size_t count, size_t id);
};

}  // namespace lumo::Puzzles
