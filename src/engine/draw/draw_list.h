#pragma once

#include <cstdint>
#include <vector>

#include "engine/draw/renderer.h"

namespace lumo {

struct Vertex {
  Vec2 position;  // world
  Vec2 uv;
  uint32_t color;  // premultiplied RGBA, one byte each
};

uint32_t PackColor(const Color& color);  // premultiplies

// What renderers fill each frame. The back end merges neighbours with the same texture, mask and material.
class DrawList {
 public:
  virtual ~DrawList() = default;
  virtual void Triangles(const Texture* texture, const Vertex* vertices, size_t vertexCount, const uint16_t* indices,
                         size_t indexCount) = 0;
  // Corners from the lower left, counter-clockwise; tint is multiplied by what UI groups add.
  void Quad(const Texture* texture, const Vec2 corners[4], const Rect& uv, const Color& tint);
  float alpha = 1;  // of the groups around the renderer being drawn
};

}  // namespace lumo
