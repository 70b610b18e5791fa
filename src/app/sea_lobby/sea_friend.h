#pragma once

#include "engine/engine.h"

namespace lumo {

// Somebody around the islands: hops out of the water when touched, and is named.
class SeaFriend : public Component, public PointerClickHandler {
  FIELDS(Component, _sound, _name, _height)
  void OnPointerClick(PointerEvent&) override;

 private:
  std::string _sound = "fx_splash", _name;
  float _height = 1;  // of the hop; none for those whose way an animator knows
  Tween _hop;
};

}  // namespace lumo
