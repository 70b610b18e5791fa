#include "engine/query/collider.h"

#include "engine/scene/scene_object.h"

namespace lumo {

REGISTER_TYPE(BoxCollider)
REGISTER_TYPE(CircleCollider)
REGISTER_TYPE(PolygonCollider)

const Area& Collider::WorldArea() const {
  if (!HasShape(local_)) {
    local_ = {};
    for (auto& path : LocalPaths()) {
      local_.points.insert(local_.points.end(), path.begin(), path.end());
      local_.ends.push_back(local_.points.size());
    }
    world_ = local_;
  } else if (poseVersion_ == transform->Version()) {
    return world_;
  }
  const Affine& pose = transform->World();
  for (size_t i = 0; i < local_.points.size(); ++i) world_.points[i] = pose.Apply(local_.points[i]);
  world_.Measure();
  poseVersion_ = transform->Version();
  return world_;
}

const Area* Collider::Touchable() const {
  if (!IsActiveAndEnabled() || IsDestroyed()) return nullptr;
  const Area& area = WorldArea();
  return area.isFlat ? nullptr : &area;
}

bool Collider::Contains(Vec2 worldPoint) const {
  const Area* area = Touchable();
  return area && area->Contains(worldPoint);
}

Rect Collider::WorldBounds() const { return WorldArea().bounds; }

std::vector<std::vector<Vec2>> Collider::WorldPaths() const {
  const Area& area = WorldArea();
  std::vector<std::vector<Vec2>> paths;
  auto start = area.points.begin();
  for (size_t end : area.ends) {
    auto stop = area.points.begin() + static_cast<std::ptrdiff_t>(end);
    paths.emplace_back(start, stop);
    start = stop;
  }
  return paths;
}

std::vector<std::vector<Vec2>> BoxCollider::LocalPaths() const {
  Vec2 half = size / 2;
  return {{offset - half, offset + Vec2{half.x, -half.y}, offset + half, offset + Vec2{-half.x, half.y}}};
}

bool BoxCollider::HasShape(const Area& local) const {
  return local.points.size() == 4 && local.points[0] == offset - size / 2 && local.points[2] == offset + size / 2;
}

constexpr int kCircleCorners = 24;

std::vector<std::vector<Vec2>> CircleCollider::LocalPaths() const {
  std::vector<Vec2> corners;
  for (int i = 0; i < kCircleCorners; ++i) corners.push_back(offset + Rotated({radius, 0}, 360.0f * i / kCircleCorners));
  return {corners};
}

bool CircleCollider::HasShape(const Area& local) const {
  return local.points.size() == kCircleCorners && local.points[0] == offset + Vec2{radius, 0} &&
         local.points[kCircleCorners / 2].x == offset.x - radius;
}

std::vector<std::vector<Vec2>> PolygonCollider::LocalPaths() const {
  auto moved = paths;
  for (auto& path : moved)
    for (Vec2& corner : path) corner += offset;
  return moved;
}

bool PolygonCollider::HasShape(const Area& local) const {
  if (local.ends.size() != paths.size()) return false;
  size_t start = 0;
  for (size_t i = 0; i < paths.size(); ++i) {
    if (local.ends[i] != start + paths[i].size()) return false;
    for (Vec2 corner : paths[i])
      if (!(corner + offset == local.points[start++])) return false;
  }
  return true;
}

}  // namespace lumo
