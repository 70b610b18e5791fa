#pragma once

#include "engine/engine.h"
#include "toolkit/minigame/item_drag.h"

namespace lumo {

// A thing to drag that comes alive in its right place: there it opens its eyes, or is heard.
class WakesInPlace : public Component {
  FIELDS(Component, face, sound)
  Ref<SpriteRenderer> face;  // on its picture, or none
  std::string sound;         // or none

  void OnWake() override { Show(false); }
  void OnUpdate() override;

 private:
  void Show(bool isAwake);

  bool _isAwake = false;
};

}  // namespace lumo
