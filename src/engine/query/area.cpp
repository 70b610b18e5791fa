/*
 * Tests flat shapes made of closed paths against points, circles and each other, with AnyEdge
 * walking the edges for all of them. Measure must have run after the last change of the points,
 * since each test first consults bounds and isFlat. Two shapes overlap if their edges meet or if
 * one holds the first point of a path of the other.
 */
#include "engine/query/area.h"

namespace lumo {
namespace {

// Calls visit(from, to) for each edge until it returns true.
template <class Visit>
bool AnyEdge(const Area& area, Visit visit) {
  size_t start = 0;
  for (size_t end : area.ends) {
    // With ends {4, 7} the closing edges run from 3 to 0 and from 6 to 4; an empty path has none.
    for (size_t i = start; i < end; ++i) {
      if (visit(area.points[i], area.points[i + 1 < end ? i + 1 : start])) return true;
    }
    start = end;
  }
  return false;
}

// Where c lies seen along a to b: above 0 is left, below 0 is right.
float Side(Vec2 a, Vec2 b, Vec2 c) { return Cross(b - a, c - a); }

bool IsWithin(Vec2 a, Vec2 b, Vec2 point) {
  return std::min(a.x, b.x) <= point.x && point.x <= std::max(a.x, b.x) && std::min(a.y, b.y) <= point.y &&
         point.y <= std::max(a.y, b.y);
}

bool EdgesMeet(Vec2 a, Vec2 b, Vec2 c, Vec2 d) {
  float sideC = Side(a, b, c), sideD = Side(a, b, d), sideA = Side(c, d, a), sideB = Side(c, d, b);
  if (((sideC > 0 && sideD < 0) || (sideC < 0 && sideD > 0)) &&
      ((sideA > 0 && sideB < 0) || (sideA < 0 && sideB > 0))) {
    return true;
  }
  // An end that lies on the other edge's line counts if it is within that edge's box, so mere
  // touching is a meeting.
  return (sideC == 0 && IsWithin(a, b, c)) || (sideD == 0 && IsWithin(a, b, d)) || (sideA == 0 && IsWithin(c, d, a)) ||
         (sideB == 0 && IsWithin(c, d, b));
}

bool EdgeReaches(Vec2 a, Vec2 b, const Rect& rect) {
  return std::max(a.x, b.x) >= rect.x && std::min(a.x, b.x) <= rect.x + rect.width && std::max(a.y, b.y) >= rect.y &&
         std::min(a.y, b.y) <= rect.y + rect.height;
}

float SqrDistanceToEdge(Vec2 point, Vec2 a, Vec2 b) {
  Vec2 edge = b - a;
  float length = edge.SqrLength();
  // An edge without length counts as the point a, which avoids dividing by 0.
  float share = length > 0 ? Clamp01(Dot(point - a, edge) / length) : 0;
  return (a + edge * share - point).SqrLength();
}

// With no edges crossing, each path of one shape lies wholly inside or outside the other.
bool AnyPathStartsIn(const Area& paths, const Area& area) {
  size_t start = 0;
  for (size_t end : paths.ends) {
    if (end > start && area.Contains(paths.points[start])) return true;
    start = end;
  }
  return false;
}

}  // namespace

void Area::Measure() {
  bounds = {};
  isFlat = true;
  if (points.empty()) return;
  Vec2 min = points[0], max = points[0];
  for (Vec2 point : points) {
    min = {std::min(min.x, point.x), std::min(min.y, point.y)};
    max = {std::max(max.x, point.x), std::max(max.y, point.y)};
  }
  bounds = {min.x, min.y, max.x - min.x, max.y - min.y};
  float doubleSize = 0;
  AnyEdge(*this, [&](Vec2 a, Vec2 b) {
    // Absolute values keep parts of opposite winding from cancelling. A square of side 1 gives 2,
    // twice its size.
    doubleSize += std::abs(Side(points[0], a, b));
    return false;
  });
  // Written this way round, NaN counts as flat.
  isFlat = !(doubleSize > 1e-6f);
}

bool Area::Contains(Vec2 point) const {
  if (!bounds.Contains(point) || isFlat) return false;
  bool inside = false;
  bool onEdge = AnyEdge(*this, [&](Vec2 a, Vec2 b) {
    // An end at the point's own height counts as below, so a path that passes that height at a
    // corner crosses it once. Only edges to the right of the point turn `inside` over.
    if ((a.y > point.y) != (b.y > point.y)) {
      float side = Side(a, b, point);
      if (side == 0) return true;
      if ((side > 0) == (b.y > a.y)) inside = !inside;
      return false;
    }
    return IsWithin(a, b, point) && Side(a, b, point) == 0;
  });
  return inside || onEdge;
}

bool Area::Overlaps(const Area& other) const {
  if (!bounds.Overlaps(other.bounds) || isFlat) return false;
  Rect shared = bounds.Intersection(other.bounds);
  shared = Rect::Around(shared.Center(), shared.Size() + Vec2{0.01f, 0.01f});  // rounding must not hide an edge on it
  bool edgesMeet = AnyEdge(*this, [&](Vec2 a, Vec2 b) {
    return EdgeReaches(a, b, shared) &&
           AnyEdge(other, [&](Vec2 c, Vec2 d) { return EdgeReaches(c, d, shared) && EdgesMeet(a, b, c, d); });
  });
  // Without meeting edges one shape may still lie within the other, and either can be the inner
  // one.
  return edgesMeet || AnyPathStartsIn(*this, other) || AnyPathStartsIn(other, *this);
}

bool Area::OverlapsCircle(Vec2 center, float radius) const {
  if (!bounds.Overlaps(Rect::Around(center, Vec2{radius, radius} * 2.0f)) || isFlat) return false;
  float sqrRadius = radius * radius;
  return Contains(center) ||
         AnyEdge(*this, [&](Vec2 a, Vec2 b) { return SqrDistanceToEdge(center, a, b) <= sqrRadius; });
}

Area Area::Of(const Rect& rect) {
  Vec2 min = rect.Min(), max = rect.Max();
  Area area;
  area.points = {min, {max.x, min.y}, max, {min.x, max.y}};
  area.ends = {4};
  // Without this isFlat would stay true and nothing would hit the shape.
  area.Measure();
  return area;
}

}  // namespace lumo
