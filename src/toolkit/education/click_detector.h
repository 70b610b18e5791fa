#pragma once

#include "engine/engine.h"

namespace lumo {

// Whatever can be tapped derives from this.
class Clickable : public Component {
  FIELDS(Component)

 protected:
  Clickable() = default;
};

// Tells which Clickable each new finger hits; none is told, too.
class ClickDetector : public Component {
  FIELDS(Component)
  Event<Ref<Clickable>> ClickDetectedEvent;
  void SetClickEnabled(bool value) { _clickEnabled = value; }
  Ref<Clickable> HitPoint(Vec2 p) const;
  void OnUpdate() override;

 private:
  bool _clickEnabled = false;
};

}  // namespace lumo
