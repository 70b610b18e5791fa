#include "educational/framework/lobby/scenery.h"

namespace lumo::Educational {

REGISTER_TYPE(ABMover)
REGISTER_TYPE(CenterOffsetShadow)

void ABMover::OnFirstFrame() {
  _movementSpeed = Random::Range(_movementSpeedMin, _movementSpeedMax);
  transform->SetLocalPosition(_pointA);
  _lastScrollX = ScrollX();
}

void ABMover::OnUpdate() {
  Vec3 place = transform->LocalPosition();
  place.x += ScrollX() - _lastScrollX - _movementSpeed * Time::Delta();
  if (place.x < _pointB.x) place = _pointA;
  place.x = std::min(place.x, _pointA.x);
  transform->SetLocalPosition(place);
  _lastScrollX = ScrollX();
}

void CenterOffsetShadow::OnUpdate() {
  float x = Position().x;
  float offset = std::min(3 * std::abs(x), _maxOffset.x);
  transform->SetLocalPosition(Vec2{x > 0 ? offset : -offset, _maxOffset.y});
}

}  // namespace lumo::Educational
