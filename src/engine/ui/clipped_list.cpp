/*
 * Clips triangles against a convex outline, one edge after the other, before they reach the target
 * list. Triangles first sorts out the batches that need no cutting; the rest go through
 * AddTriangle, which gathers the pieces in buffers that are reused between calls.
 */
#include "engine/ui/clipped_list.h"

namespace lumo {
namespace {

uint32_t MixColors(uint32_t a, uint32_t b, float share) {
  if (a == b) return a;
  uint32_t mixed = 0;
  for (int shift = 0; shift < 32; shift += 8) {
    float from = static_cast<float>(a >> shift & 255), to = static_cast<float>(b >> shift & 255);
    // The cast cuts off decimals, so 0.5 is added to round: halfway from 0 to 255 gives 128.
    mixed |= static_cast<uint32_t>(from + (to - from) * share + 0.5f) << shift;
  }
  return mixed;
}

Vertex Between(const Vertex& a, const Vertex& b, float share) {
  return {a.position + (b.position - a.position) * share, a.uv + (b.uv - a.uv) * share,
          MixColors(a.color, b.color, share)};
}

}  // namespace

ClippedList::ClippedList(DrawList& target, std::span<const Vec2> outline) : target_(target) {
  alpha = target.alpha;
  pixelsPerUnit = target.pixelsPerUnit;
  float turn = 0;
  for (size_t i = 0; i < outline.size(); ++i) {
    Vec2 start = outline[i], end = outline[(i + 1) % outline.size()];
    edges_.push_back({start, end - start});
    // The sum is twice the signed area of the outline. If it is negative the outline runs
    // clockwise, and the edges are turned round so that inside has a Side of 0 or more.
    turn += Cross(start - outline[0], end - outline[0]);
  }
  if (turn < 0)
    for (Edge& edge : edges_) edge.along = -edge.along;
}

bool ClippedList::IsAllInside(const Vertex* vertices, size_t count) const {
  for (const Edge& edge : edges_)
    for (size_t i = 0; i < count; ++i)
      if (edge.Side(vertices[i].position) < 0) return false;
  return true;
}

bool ClippedList::IsAllOutside(const Vertex* vertices, size_t count) const {
  // All corners must lie beyond the same edge. A batch past a corner of the outline can fail this
  // test; cutting then leaves nothing of it.
  return std::ranges::any_of(edges_, [&](const Edge& edge) {
    return std::all_of(vertices, vertices + count,
                       [&](const Vertex& vertex) { return edge.Side(vertex.position) <= 0; });
  });
}

void ClippedList::Triangles(const Texture* texture, const Vertex* vertices, size_t vertexCount, const uint16_t* indices,
                            size_t indexCount) {
  if (IsAllOutside(vertices, vertexCount)) return;
  if (IsAllInside(vertices, vertexCount)) return target_.Triangles(texture, vertices, vertexCount, indices, indexCount);
  vertices_.clear();
  indices_.clear();
  for (size_t i = 0; i + 2 < indexCount; i += 3) {
    AddTriangle(vertices[indices[i]], vertices[indices[i + 1]], vertices[indices[i + 2]]);
  }
  if (!indices_.empty())
    target_.Triangles(texture, vertices_.data(), vertices_.size(), indices_.data(), indices_.size());
}

void ClippedList::AddTriangle(const Vertex& a, const Vertex& b, const Vertex& c) {
  corners_ = {a, b, c};
  for (const Edge& edge : edges_) {
    cut_.clear();
    for (size_t i = 0; i < corners_.size(); ++i) {
      const Vertex& from = corners_[i];
      const Vertex& to = corners_[(i + 1) % corners_.size()];
      float fromSide = edge.Side(from.position), toSide = edge.Side(to.position);
      if (fromSide >= 0) cut_.push_back(from);
      // Sides of 3 and -1 put the cut at 3 / 4 of the way. A corner right on the edge is kept
      // above and needs no cut point.
      if ((fromSide > 0 && toSide < 0) || (fromSide < 0 && toSide > 0))
        cut_.push_back(Between(from, to, fromSide / (fromSide - toSide)));
    }
    std::swap(corners_, cut_);
  }
  if (corners_.size() < 3) return;
  auto first = static_cast<uint16_t>(vertices_.size());
  vertices_.insert(vertices_.end(), corners_.begin(), corners_.end());
  // The piece is convex, so a fan from its first corner fills it: five corners give 0 1 2, 0 2 3
  // and 0 3 4.
  for (size_t i = 2; i < corners_.size(); ++i) {
    for (size_t corner : {size_t{0}, i - 1, i}) indices_.push_back(static_cast<uint16_t>(first + corner));
  }
}

}  // namespace lumo
