#include "puzzles/pieces/element_positioner.h"

#include "toolkit/slicing/slots.h"

namespace lumo::Puzzles {

// The upper corners are pulled in, away from the buttons. `middle` is how far up or down the slots between them lie.
static Vec2 PlaceOf(Vec2 slot, const Rect& view, const Rect& element, float lowerCorners, float middle) {
  float x = Slots::WorldX(slot.x, view, element);
  if (std::abs(slot.y) != 1) return {x, 0};
  if (std::abs(slot.x) != 1) return {x, slot.y * middle};
  return slot.y < 0 ? Vec2{x, lowerCorners} : Vec2{x - 1.7f * slot.x, view.height / 3 - 0.8f};
}

Vec2 ElementPositioner::PositionElement(const Rect& view, const Rect& element, size_t count, size_t id) {
  return PlaceOf(Slots::For(count).at(id), view, element, -view.height / 3, view.height / 3);
}

Vec2 ElementPositionerCutOut::PositionElement(const Rect& view, const Rect& element, size_t count, size_t id) {
  std::vector<Vec2> slots = Slots::For(count);
  if (count == 3) slots = {{-1, 1}, {1, 1}, {0, 1}};
  if (count == 4) slots = {{-1, -1}, {-1, 1}, {1, 1}, {0, 1}};
  return PlaceOf(slots.at(id), view, element, 2 - view.height / 3, view.height / 2.5f);
}

}  // namespace lumo::Puzzles
