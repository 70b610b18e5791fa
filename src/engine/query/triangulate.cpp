#include <limits>

#include "engine/query/collider.h"

// Ear clipping: corners that hold no other point are cut off one by one. Holes are first joined to their outline by a
// seam, so that one ring of corners remains.

namespace lumo {
namespace {

using Ring = std::vector<int>;  // indices of points

float Side(Vec2 a, Vec2 b, Vec2 c) { return Cross(b - a, c - a); }

class Triangulator {
 public:
  explicit Triangulator(const std::vector<std::vector<Vec2>>& paths) {
    for (auto& path : paths) AddLoops(path);
  }

  std::vector<int> Run() {
    std::vector<int> depths;
    for (const Ring& loop : loops_) depths.push_back(DepthOf(loop));
    for (size_t i = 0; i < loops_.size(); ++i) {
      if (depths[i] % 2) continue;
      std::vector<Ring> holes;
      for (size_t k = 0; k < loops_.size(); ++k) {
        if (depths[k] == depths[i] + 1 && IsInside(loops_[k], loops_[i])) holes.push_back(Turned(loops_[k], false));
      }
      Ring outline = Turned(loops_[i], true);
      while (!holes.empty()) JoinNearestHole(outline, holes);
      ClipEars(std::move(outline));
    }
    return std::move(triangles_);
  }

 private:
  Vec2 At(const Ring& ring, size_t i) const { return points_[static_cast<size_t>(ring[i % ring.size()])]; }
  Vec2 Before(const Ring& ring, size_t i) const { return At(ring, i + ring.size() - 1); }

  // A path that comes back to a point is taken apart there: some describe a hole by a seam of their own.
  void AddLoops(const std::vector<Vec2>& path) {
    Ring open;
    for (Vec2 point : path) {
      int index = static_cast<int>(points_.size());
      points_.push_back(point);
      auto seen =
          std::find_if(open.begin(), open.end(), [&](int i) { return points_[static_cast<size_t>(i)] == point; });
      if (seen == open.end()) {
        open.push_back(index);
        continue;
      }
      AddLoop({seen, open.end()});
      open.erase(seen + 1, open.end());
    }
    AddLoop(std::move(open));
  }
  void AddLoop(Ring loop) {
    if (loop.size() > 2) loops_.push_back(std::move(loop));
  }

  float SignedSize(const Ring& ring) const {
    float size = 0;
    for (size_t i = 0; i < ring.size(); ++i) size += Side(At(ring, 0), At(ring, i), At(ring, i + 1));
    return size;
  }
  Ring Turned(Ring ring, bool counterClockwise) const {
    if ((SignedSize(ring) > 0) != counterClockwise) std::reverse(ring.begin(), ring.end());
    return ring;
  }

  int DepthOf(const Ring& loop) const {
    int depth = 0;
    for (const Ring& other : loops_) depth += &other != &loop && IsInside(loop, other);
    return depth;
  }
  // Loops may touch at corners, so the middle of an edge decides.
  bool IsInside(const Ring& inner, const Ring& outer) const {
    Vec2 point = (At(inner, 0) + At(inner, 1)) / 2;
    bool inside = false;
    for (size_t i = 0; i < outer.size(); ++i) {
      Vec2 a = At(outer, i), b = At(outer, i + 1);
      if ((a.y > point.y) != (b.y > point.y) && (Side(a, b, point) > 0) == (b.y > a.y)) inside = !inside;
    }
    return inside;
  }

  void JoinNearestHole(Ring& outline, std::vector<Ring>& holes) {
    size_t nearest = 0, atOutline = 0, atHole = 0;
    float shortest = std::numeric_limits<float>::max();
    for (size_t hole = 0; hole < holes.size(); ++hole) {
      for (size_t i = 0; i < outline.size(); ++i) {
        for (size_t k = 0; k < holes[hole].size(); ++k) {
          Vec2 from = At(outline, i), to = At(holes[hole], k);
          float length = (to - from).SqrLength();
          if (length >= shortest || !OpensTo(outline, i, to) || Crosses(outline, from, to)) continue;
          if (std::any_of(holes.begin(), holes.end(), [&](const Ring& ring) { return Crosses(ring, from, to); }))
            continue;
          nearest = hole, atOutline = i, atHole = k, shortest = length;
        }
      }
    }
    // Out along the seam, once around the hole, and back.
    Ring around = std::move(holes[nearest]);
    holes.erase(holes.begin() + static_cast<std::ptrdiff_t>(nearest));
    std::rotate(around.begin(), around.begin() + static_cast<std::ptrdiff_t>(atHole), around.end());
    around.push_back(around[0]);
    around.push_back(outline[atOutline]);
    outline.insert(outline.begin() + static_cast<std::ptrdiff_t>(atOutline) + 1, around.begin(), around.end());
  }

  // Seams pass a point more than once: only the corner that opens towards the target may take another one.
  bool OpensTo(const Ring& ring, size_t corner, Vec2 target) const {
    Vec2 before = Before(ring, corner), at = At(ring, corner), after = At(ring, corner + 1);
    bool leftOfFirst = Side(before, at, target) > 0, leftOfSecond = Side(at, after, target) > 0;
    return Side(before, at, after) > 0 ? leftOfFirst && leftOfSecond : leftOfFirst || leftOfSecond;
  }

  bool Crosses(const Ring& ring, Vec2 from, Vec2 to) const {
    for (size_t i = 0; i < ring.size(); ++i) {
      Vec2 a = At(ring, i), b = At(ring, i + 1);
      if (Side(from, to, a) * Side(from, to, b) < 0 && Side(a, b, from) * Side(a, b, to) < 0) return true;
    }
    return false;
  }

  void ClipEars(Ring ring) {
    size_t i = 0, misses = 0;
    while (ring.size() > 2) {
      i %= ring.size();
      // A full round without an ear means that the outline crosses itself: any corner will do then.
      if (misses < ring.size() && !IsEar(ring, i)) {
        ++i, ++misses;
        continue;
      }
      AddTriangle(ring, i);
      ring.erase(ring.begin() + static_cast<std::ptrdiff_t>(i));
      misses = 0;
      ++i;  // leaving the next corner for later makes fewer thin triangles
    }
  }

  bool IsEar(const Ring& ring, size_t i) const {
    Vec2 a = Before(ring, i), b = At(ring, i), c = At(ring, i + 1);
    float size = Side(a, b, c);
    if (size <= 0) return size == 0;
    return std::none_of(ring.begin(), ring.end(), [&](int index) {
      Vec2 p = points_[static_cast<size_t>(index)];
      return p != a && p != b && p != c && Side(a, b, p) >= 0 && Side(b, c, p) >= 0 && Side(c, a, p) >= 0;
    });
  }

  void AddTriangle(const Ring& ring, size_t i) {
    if (Side(Before(ring, i), At(ring, i), At(ring, i + 1)) <= 0) return;
    triangles_.insert(triangles_.end(),
                      {ring[(i + ring.size() - 1) % ring.size()], ring[i], ring[(i + 1) % ring.size()]});
  }

  std::vector<Vec2> points_;
  std::vector<Ring> loops_;
  std::vector<int> triangles_;
};

}  // namespace

std::vector<int> Triangulate(const std::vector<std::vector<Vec2>>& paths) { return Triangulator(paths).Run(); }

}  // namespace lumo
