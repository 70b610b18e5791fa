#include "minigames/dragplace/item_wheel.h"

namespace lumo::DragPlace {

REGISTER_TYPE(ItemWheel)

void ItemWheel::Moving(bool bl) {
  _active = bl;
  _angle = transform->LocalAngles().z;
}

void ItemWheel::OnUpdate() {
  if (!_active) return;
  transform->SetAngle(_angle);
  _angle += speed * Time::Delta();
}

}  // namespace lumo::DragPlace
