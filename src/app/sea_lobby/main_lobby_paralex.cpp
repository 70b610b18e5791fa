#include "app/sea_lobby/main_lobby_paralex.h"

namespace lumo {

REGISTER_TYPE(MainLobbyParalex)

void MainLobbyParalex::OnFirstFrame() {
  _minJumpPosition = _minJumpPointer->Position();
  _maxJumpPosition = _maxJumpPointer->Position();
  _startContentPosition = _content->LocalPosition();
}

void MainLobbyParalex::OnUpdate() {
  _delta += Vec2{Time::Delta() * _parallaxSpeed, 0} + _offset;
  _content->SetLocalPosition(Vec3(_startContentPosition + _delta));
  for (auto& element : _arrayParallaxElements) {
    if (!element->object->IsActive()) continue;
    Vec3 place = element->Position();
    if (place.x > _maxJumpPosition.x) {
      element->SetPosition(Vec3(place.x - _maxJumpPosition.x + _minJumpPosition.x, place.y));
    } else if (place.x < _minJumpPosition.x) {
      element->SetPosition(Vec3(_maxJumpPosition.x - (_minJumpPosition.x - place.x), place.y));
    }
  }
}

}  // namespace lumo
