#include "minigames/dragplace/item_bruvo.h"

namespace lumo::DragPlace {

REGISTER_TYPE(ItemBruvo)

void ItemBruvo::SetRandomColor() {
  auto lighter = [](float channel) { return std::min(channel * 1.2f, 1.0f); };
  Color c = SR_Body->color = Random::Element(arrayColors);
  SR_Belt->color = {lighter(c.r), lighter(c.g), lighter(c.b), lighter(c.a)};
}

}  // namespace lumo::DragPlace
