#pragma once

#include <vector>

#include "engine/core/listed.h"
#include "engine/query/area.h"
#include "engine/scene/component.h"

namespace lumo {

class Renderer;

constexpr int kAllLayers = -1;

// Areas that can be touched or overlapped. There is no physics: each question is answered from the transforms, flags
// and layers of this very moment. What is hidden, switched off or squeezed to nothing is never found.
class Collider : public Component, public Listed<Collider> {
  FIELDS(Component, offset)
  Vec2 offset;  // of the whole shape, local

  bool Contains(Vec2 worldPoint) const;
  // Right at once, hidden or not.
  Rect WorldBounds() const;
  // Corners in its own space, a circle as a polygon of 24. More than one path where there are holes.
  virtual std::vector<std::vector<Vec2>> LocalPaths() const = 0;

  // Whether queries may find it at all.
  bool IsTouchable() const { return IsActiveAndEnabled() && !IsDestroyed(); }
  const Area& WorldArea() const;

 protected:
  // Since the last call. Asked at every query, so that few have to make the paths anew.
  virtual bool ShapeChanged() const = 0;

 private:
  mutable Area local_, world_;
  mutable Vec2 seenOffset_{NAN, NAN};
  mutable uint32_t seenPose_ = 0;
};

class BoxCollider : public Collider {
  FIELDS(Collider, size)
  Vec2 size{1, 1};

  std::vector<std::vector<Vec2>> LocalPaths() const override;

 protected:
  bool ShapeChanged() const override { return std::exchange(seenSize_, size) != size; }

 private:
  mutable Vec2 seenSize_;
};

class CircleCollider : public Collider {
  FIELDS(Collider, radius)
  float radius = 0.5f;

  std::vector<std::vector<Vec2>> LocalPaths() const override;

 protected:
  bool ShapeChanged() const override { return std::exchange(seenRadius_, radius) != radius; }

 private:
  mutable float seenRadius_ = 0;
};

class PolygonCollider : public Collider {
  FIELDS(Collider, paths)
  std::vector<std::vector<Vec2>> paths;  // outline first, then holes

  std::vector<std::vector<Vec2>> LocalPaths() const override;

 protected:
  bool ShapeChanged() const override;

 private:
  mutable std::vector<std::vector<Vec2>> seenPaths_;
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
  // Where a collider counts in the drawing order: on its own object, else the front-most below it, else the next one
  // above; none when nothing is drawn.
  static const Renderer* PictureOf(const Collider& collider);
};

// Three indices a triangle into the points of all paths in order; holes are joined by a seam.
std::vector<int> Triangulate(const std::vector<std::vector<Vec2>>& paths);

}  // namespace lumo
