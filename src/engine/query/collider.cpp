/*
 * Turns box, circle and polygon shapes into corners in world space and keeps them until something
 * changes. WorldArea asks ShapeChanged and compares the offset to decide whether LocalPaths must
 * run again; if only the transform's version differs, the kept local corners are merely placed
 * anew. ShapeChanged records what it saw, so it reports a change once.
 */
#include "engine/query/collider.h"

#include "engine/scene/scene_object.h"

namespace lumo {

REGISTER_TYPE(BoxCollider)
REGISTER_TYPE(CircleCollider)
REGISTER_TYPE(PolygonCollider)

const Area& Collider::WorldArea() const {
  bool sameShape = !ShapeChanged() && offset == seenOffset_;
  if (sameShape && seenPose_ == transform->Version()) return world_;
  if (!sameShape) {
    local_ = {};
    for (auto& path : LocalPaths()) {
      local_.points.insert(local_.points.end(), path.begin(), path.end());
      // Ends count over all paths: 4 and 3 corners give 4 and 7.
      local_.ends.push_back(local_.points.size());
    }
    world_ = local_;
  }
  const Affine& pose = transform->World();
  for (size_t i = 0; i < local_.points.size(); ++i) world_.points[i] = pose.Apply(local_.points[i]);
  world_.Measure();
  seenOffset_ = offset;
  seenPose_ = transform->Version();
  return world_;
}

bool Collider::Contains(Vec2 worldPoint) const { return WorldArea().Contains(worldPoint) && IsTouchable(); }

Rect Collider::WorldBounds() const { return WorldArea().bounds; }

std::vector<std::vector<Vec2>> BoxCollider::LocalPaths() const {
  Vec2 half = size / 2;
  return {{offset - half, offset + Vec2{half.x, -half.y}, offset + half, offset + Vec2{-half.x, half.y}}};
}

constexpr int kCircleCorners = 24;

// Corners lie on the circle 15 degrees apart, so the polygon is slightly smaller: with radius 1
// the middle of an edge is about 0.991 out.
std::vector<std::vector<Vec2>> CircleCollider::LocalPaths() const {
  std::vector<Vec2> corners;
  for (int i = 0; i < kCircleCorners; ++i)
    corners.push_back(offset + Rotated({radius, 0}, 360.0f * i / kCircleCorners));
  return {corners};
}

std::vector<std::vector<Vec2>> PolygonCollider::LocalPaths() const {
  auto moved = paths;
  for (auto& path : moved)
    for (Vec2& corner : path) corner += offset;
  return moved;
}

static bool AreSame(const std::vector<Vec2>& a, const std::vector<Vec2>& b) {
  // Sizes come first, so that memcmp doesn't read past the shorter path.
  return a.size() == b.size() && std::memcmp(a.data(), b.data(), a.size() * sizeof(Vec2)) == 0;
}

bool PolygonCollider::ShapeChanged() const {
  if (std::equal(paths.begin(), paths.end(), seenPaths_.begin(), seenPaths_.end(), AreSame)) return false;
  seenPaths_ = paths;
  return true;
}

}  // namespace lumo
