/*
 * Replaces the quad of a large picture by smaller quads for its listed parts. CanBeCut has to
 * agree first: Cut takes two opposite corners for the whole quad and divides by its extent in uv,
 * which IsUpright has found not to be zero.
 */
#include "engine/draw/picture_cut.h"

#include <cmath>

namespace lumo {

// A whole picture or a part of it, as DrawList::Quad gives it, neither turned nor in several colours.
static bool IsUpright(std::span<const Vertex> corners) {
  if (corners.size() != 4) return false;
  const Vertex &a = corners[0], &b = corners[1], &c = corners[2], &d = corners[3];
  // Compares exactly, and asks only that the sides differ, so a flipped picture passes too.
  auto isAcross = [](Vec2 left, Vec2 right, Vec2 upperRight, Vec2 upperLeft) {
    return left.y == right.y && right.x == upperRight.x && upperRight.y == upperLeft.y && upperLeft.x == left.x &&
           left.x != right.x && left.y != upperLeft.y;
  };
  return isAcross(a.position, b.position, c.position, d.position) && isAcross(a.uv, b.uv, c.uv, d.uv) &&
         a.color == b.color && b.color == c.color && c.color == d.color;
}

// Much smaller than it is, a pixel is mixed from several parts.
static bool AreApart(const TextureStore::Place& place, std::span<const Vertex> corners, float pixelsPerUnit) {
  constexpr float kMost = 2.8f;  // pixels of the picture in one of the screen
  // Compares texels read with screen pixels covered: 300 over 100 is 3 and too many, 250 over 100
  // is 2.5 and passes.
  const Vec2 read = (corners[2].uv - corners[0].uv) * place.scale * place.array->Size(),
             drawn = (corners[2].position - corners[0].position) * pixelsPerUnit;
  return std::abs(read.x) < kMost * std::abs(drawn.x) && std::abs(read.y) < kMost * std::abs(drawn.y);
}

bool CanBeCut(const TextureStore::Place& place, std::span<const Vertex> corners, float pixelsPerUnit) {
  return !place.parts.empty() && IsUpright(corners) && AreApart(place, corners, pixelsPerUnit);
}

void Cut(std::span<const SeenPart> parts, std::span<const Vertex> corners, const DrawPart& draw) {
  const Vertex &from = corners[0], &to = corners[2];
  // Sorted, because in a flipped picture uv runs backwards from corner 0 to corner 2.
  const Vec2 most{std::max(from.uv.x, to.uv.x), std::max(from.uv.y, to.uv.y)},
      least{std::min(from.uv.x, to.uv.x), std::min(from.uv.y, to.uv.y)};
  auto at = [&](float x, float y) {
    // With uv from 0.2 to 0.6, an x of 0.3 lies a quarter across. When flipped, both differences
    // change sign and the share stays right.
    const float across = (x - from.uv.x) / (to.uv.x - from.uv.x), up = (y - from.uv.y) / (to.uv.y - from.uv.y);
    return Vertex{{std::lerp(from.position.x, to.position.x, across), std::lerp(from.position.y, to.position.y, up)},
                  {x, y},
                  from.color};
  };
  for (const SeenPart& part : parts) {
    const float left = std::max(part.min.x, least.x), right = std::min(part.max.x, most.x),
                top = std::max(part.min.y, least.y), bottom = std::min(part.max.y, most.y);
    // The part lies outside the piece shown, or only touches it.
    if (left >= right || top >= bottom) continue;
    draw({at(left, top), at(right, top), at(right, bottom), at(left, bottom)}, part.hides);
  }
}

}  // namespace lumo
