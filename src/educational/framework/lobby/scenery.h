#pragma once

#include "engine/engine.h"

namespace lumo::Educational {

// Drifts from A to B, again and again, and goes along with what is scrolled. No scene uses it yet.
class ABMover : public Component {
  FIELDS(Component, _scroll, _pointA, _pointB, _movementSpeedMin, _movementSpeedMax)
  void OnFirstFrame() override;
  void OnUpdate() override;

 private:
  float ScrollX() const { return _scroll->content->LocalPosition().x; }
  Ref<ScrollView> _scroll;
  Vec3 _pointA, _pointB;  // local
  float _movementSpeedMin = 0, _movementSpeedMax = 0, _movementSpeed = 0, _lastScrollX = 0;
};

// A shadow that falls away from the middle of the screen. No scene uses it yet.
class CenterOffsetShadow : public Component {
  FIELDS(Component, _maxOffset)
  void OnUpdate() override;

 private:
  Vec2 _maxOffset;  // to the side at most, and always so far up
};

}  // namespace lumo::Educational
