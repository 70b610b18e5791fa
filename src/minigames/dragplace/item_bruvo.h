#pragma once

#include "engine/engine.h"

namespace lumo::DragPlace {

// A bear made of pictures: an event gives it one of its colours, with a lighter belt. No scene uses it yet.
class ItemBruvo : public Component {
  FIELDS(Component, arrayColors, SR_Body, SR_Belt)
  METHODS(Component, SetRandomColor)
  std::vector<Color> arrayColors;
  Ref<SpriteRenderer> SR_Body, SR_Belt;

  void SetRandomColor();
};

}  // namespace lumo::DragPlace
