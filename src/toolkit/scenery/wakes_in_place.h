#pragma once

#include "engine/engine.h"
#include "toolkit/minigame/item_drag.h"

namespace lumo {

// A thing to drag that comes alive in its right place: there it opens its eyes.
class WakesInPlace : public Component {
  FIELDS(Component, face)
  Ref<SpriteRenderer> face;  // on its picture

  void OnWake() override { face->SetActive(false); }
  void OnUpdate() override;
};

}  // namespace lumo
