#pragma once

#include "engine/engine.h"

namespace lumo::DragPlace {

// A vehicle's wheel: it turns while it is switched on.
class ItemWheel : public Component {
  FIELDS(Component, speed)
  float speed = 0;  // degrees a second; below zero clockwise

  void Moving(bool bl);
  void OnUpdate() override;

 private:
  bool _active = false;
  float _angle = 0;
};

}  // namespace lumo::DragPlace
