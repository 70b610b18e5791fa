/*
 * Holds the tables of slot codes for two to ten waiting pieces, and turns the x of such a code
 * into a world x.
 */
#include "toolkit/slicing/slots.h"

namespace lumo {

std::vector<Vec2> Slots::For(size_t pieces) {
  // The corners go in front, so from four pieces on the first four slots are the corners.
  auto cornersAnd = [](std::vector<Vec2> more) {
    more.insert(more.begin(), {{-1, -1}, {1, -1}, {-1, 1}, {1, 1}});
    return more;
  };
  switch (pieces) {
    case 2: return {{-1, 0}, {1, 0}};
    case 3: return {{-1, -1}, {1, -1}, {0, 1}};
    case 4: return cornersAnd({});
    case 5: return cornersAnd({{0, 1}});
    case 6: return cornersAnd({{-1, 0}, {1, 0}});
    case 7: return cornersAnd({{-1, 0}, {1, 0}, {0, 1}});
    case 8: return cornersAnd({{-1, 0}, {1, 0}, {-0.5f, 1}, {0.5f, 1}});
    case 9: return cornersAnd({{-1, 0.5f}, {1, 0.5f}, {-0.5f, 1}, {0.5f, 1}, {0, -1}});
    case 10: return cornersAnd({{-1, 0.5f}, {1, 0.5f}, {-0.5f, 1}, {-0.5f, -1}, {0.5f, -1}, {0.5f, 1}});
    default: return {Vec2{}};
  }
}

float Slots::WorldX(float code, const Rect& view, const Rect& element) {
  // With a view that begins at -8 and an element that begins at -2 this gives -5.
  if (code == -1) return (view.x + element.x) / 2;
  if (code == 1) return (view.Max().x + element.Max().x) / 2;
  if (code == 0) return element.Center().x;
  return (code < 0 ? element.x : element.Max().x) / 2;
}

}  // namespace lumo
