#pragma once

#include <vector>

#include "engine/scene/component.h"

namespace lumo {

constexpr int kAllLayers = -1;

// Areas that can be touched or overlapped. There is no physics: each question is answered from the transforms, flags
// and layers of this very moment.
class Collider : public Component {
  FIELDS(Component, offset)
  Vec2 offset;

  bool Contains(Vec2 worldPoint) const;
  Rect WorldBounds() const;
  // Corners in world space, a circle as a polygon of 24. More than one path where there are holes.
  std::vector<std::vector<Vec2>> WorldPaths() const;

  virtual std::vector<std::vector<Vec2>> LocalPaths() const = 0;
};

class BoxCollider : public Collider {
  FIELDS(Collider, size)
  Vec2 size{1, 1};
  std::vector<std::vector<Vec2>> LocalPaths() const override;
};

class CircleCollider : public Collider {
  FIELDS(Collider, radius)
  float radius = 0.5f;
  std::vector<std::vector<Vec2>> LocalPaths() const override;
};

class PolygonCollider : public Collider {
  FIELDS(Collider, paths)
  std::vector<std::vector<Vec2>> paths;  // outline first, then holes
  std::vector<std::vector<Vec2>> LocalPaths() const override;
};

struct QueryFilter {
  int layerMask = kAllLayers;
  float minDepth = -1e9f, maxDepth = 1e9f;
  int limit = 1 << 30;
};

// Results come front to back, as drawn.
class Query {
 public:
  static Ref<Collider> At(Vec2 point, const QueryFilter& filter = {});
  static std::vector<Ref<Collider>> AllAt(Vec2 point, const QueryFilter& filter = {});
  static std::vector<Ref<Collider>> InCircle(Vec2 center, float radius, const QueryFilter& filter = {});
  static std::vector<Ref<Collider>> InRect(const Rect& rect, const QueryFilter& filter = {});
  // Leaves out the collider that asks.
  static std::vector<Ref<Collider>> Overlapping(const Ref<Collider>& collider, const QueryFilter& filter = {});
  static bool Touch(const Ref<Collider>& a, const Ref<Collider>& b);
};

// Three indices a triangle into the points of all paths in order; holes are joined by a seam.
std::vector<int> Triangulate(const std::vector<std::vector<Vec2>>& paths);

}  // namespace lumo
