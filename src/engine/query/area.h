#pragma once

#include <vector>

#include "engine/core/math.h"

namespace lumo {

// A flat shape in world space: outlines and holes, one after another. A point is inside when it lies in an odd number
// of them. Edges belong to the shape.
struct Area {
  std::vector<Vec2> points;
  std::vector<size_t> ends;  // of each path in `points`
  Rect bounds;
  bool isFlat = true;  // squeezed to a line or point: nothing hits it, though it may still hit others

  // After the points changed.
  void Measure();

  bool Contains(Vec2 point) const;
  bool Overlaps(const Area& other) const;
  bool OverlapsCircle(Vec2 center, float radius) const;

  static Area Of(const Rect& rect);
};

}  // namespace lumo
