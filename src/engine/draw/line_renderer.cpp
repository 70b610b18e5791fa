/*
 * Turns a row of points into a strip of triangles. Draw drops points that coincide with the one
 * before, sets a column of four corners across the line at each point left, with SideStep for its
 * direction and length, and joins neighbouring columns. The outer corners are transparent, which
 * gives soft edges.
 */
#include "engine/draw/draw_list.h"

namespace lumo {

REGISTER_TYPE(LineRenderer)

namespace {

// Half the line's width as a step to the left of its way, longer at a bend so that both sides meet.
Vec2 SideStep(Vec2 before, Vec2 after, float half) {
  constexpr float kLongest = 2;  // sharp bends are cut
  Vec2 middle = (before + after).Normalized();
  // Where the way turns straight back the sum is zero and has no direction, so the way onward
  // serves.
  if (middle == Vec2{}) middle = after;
  float cosine = Dot(middle, after);
  // Dividing by the cosine keeps the width at a bend: at a right angle the cosine is 0.71, so the
  // step is 1.41 times `half`. From a turn of 120 degrees on it stays at twice `half`.
  float length = cosine > 1 / kLongest ? half / cosine : half * kLongest;
  return Vec2{-middle.y, middle.x} * length;
}

}  // namespace

Rect LineRenderer::LocalBounds() const {
  if (points.empty()) return {};
  const Rect way = BoundsOf(points);
  return Rect::Around(way.Center(), way.Size() + Vec2{width, width});
}

Rect LineRenderer::WorldBounds() const { return worldSpace ? LocalBounds() : Renderer::WorldBounds(); }

void LineRenderer::Draw(DrawList& list) {
  std::vector<Vec2> way;
  for (Vec3 point : points) {
    Vec2 at = worldSpace ? point : transform->ToWorld(point);
    // Two points in one place would give a piece without a direction.
    if (way.empty() || Distance(way.back(), at) > 1e-4f) way.push_back(at);
  }
  if (loop && way.size() > 2 && Distance(way.front(), way.back()) > 1e-4f) way.push_back(way.front());
  if (way.size() < 2) return;

  const size_t last = way.size() - 1;
  auto direction = [&](size_t i) { return (way[i + 1] - way[i]).Normalized(); };
  auto before = [&](size_t i) { return i > 0 ? direction(i - 1) : loop ? direction(last - 1) : direction(0); };
  auto after = [&](size_t i) { return i < last ? direction(i) : loop ? direction(0) : direction(last - 1); };

  // The outermost pixel fades out, since nothing else smooths the edge.
  const float pixel = list.pixelsPerUnit > 0 ? 1 / list.pixelsPerUnit : 0;
  const float scale = worldSpace ? 1 : transform->World().axisX.Length();
  // With 100 pixels a unit and a width of 0.04, inner is 0.015 and outer 0.025: the fade is one
  // pixel wide and centred on the true edge.
  const float inner = std::max(width * scale - pixel, 0.0f) / 2, outer = (width * scale + pixel) / 2;
  const float shares[4] = {-outer, -inner, inner, outer};
  const Color end = endColor.value_or(color);
  const Texture* picture = texture ? texture->texture.Get() : nullptr;

  auto column = [&](size_t i, Vertex* out) {
    // Counts points, not length: the second of five is at 0.25 however far away it lies.
    const float along = static_cast<float>(i) / static_cast<float>(last);
    const Vec2 step = SideStep(before(i), after(i), 1);
    const Color tint = Lerp(color, end, along);
    for (size_t k = 0; k < 4; ++k) {
      Vec2 uv;
      if (picture) {
        const float across = 0.5f - shares[k] / (2 * outer);
        uv = {(texture->pixels.x + texture->pixels.width * along) / static_cast<float>(picture->width),
              (texture->pixels.y + texture->pixels.height * across) / static_cast<float>(picture->height)};
      }
      const bool isEdge = k == 0 || k == 3;
      out[k] = {way[i] + step * shares[k], uv, isEdge ? 0 : PackColor(tint.WithAlpha(tint.a * list.alpha))};
    }
  };
  static constexpr uint16_t kIndices[18] = {0, 4, 5, 0, 5, 1, 1, 5, 6, 1, 6, 2, 2, 6, 7, 2, 7, 3};
  Vertex vertices[8];
  column(0, vertices);
  for (size_t i = 1; i <= last; ++i) {
    column(i, vertices + 4);
    list.Triangles(picture, vertices, 8, kIndices, 18);
    // The column just made begins the next piece.
    std::copy(vertices + 4, vertices + 8, vertices);
  }
}

}  // namespace lumo
