#pragma once

#include <vector>

#include "engine/draw/renderer.h"

namespace lumo {

// Triangles made while the app runs. All renderers that share one show its latest corners.
class Mesh : public Asset {
 public:
  static Ref<Mesh> Create();

  std::vector<Vec3> vertices;
  std::vector<int> triangles;  // three corners each
  std::vector<Vec2> uv;        // one a corner, 0 to 1 from the texture's lower left; none: plain colour
  std::vector<float> alpha;    // one a corner; none: 1
};

class MeshRenderer : public Renderer {
  FIELDS(Renderer, mesh, texture)
 public:
  Ref<Mesh> mesh;
  Ref<Texture> texture;

  uintptr_t ShownNow() const override { return reinterpret_cast<uintptr_t>(texture.Raw()); }
  Rect LocalBounds() const override;
  void Draw(DrawList& list) override;
};

}  // namespace lumo
