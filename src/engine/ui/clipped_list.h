#pragma once

#include <span>

#include "engine/draw/draw_list.h"

namespace lumo {

// Cuts what is drawn at a convex outline and hands the rest on: the view of a list, a half-filled picture. Cutting here
// keeps all in the same draw call.
class ClippedList : public DrawList {
 public:
  ClippedList(DrawList& target, std::span<const Vec2> outline);  // in world space, either way round
  void Triangles(const Texture* texture, const Vertex* vertices, size_t vertexCount, const uint16_t* indices,
                 size_t indexCount) override;

 private:
  struct Edge {  // keeps what lies to its left
    Vec2 start, along;
    float Side(Vec2 point) const { return Cross(along, point - start); }
  };
  bool IsAllInside(const Vertex* vertices, size_t count) const;
  bool IsAllOutside(const Vertex* vertices, size_t count) const;
  void AddTriangle(const Vertex& a, const Vertex& b, const Vertex& c);

  DrawList& target_;
  std::vector<Edge> edges_;
  std::vector<Vertex> corners_, cut_, vertices_;
  std::vector<uint16_t> indices_;
};

}  // namespace lumo
