#include "toolkit/scenery/clouds.h"

#include "framework/ui/utils.h"

namespace lumo {

REGISTER_TYPE(ItemCloud)
REGISTER_TYPE(CloudsContainer)
REGISTER_TYPE(ItemCloudV)
REGISTER_TYPE(CloudSystem)

void ItemCloud::Init(Direction dir) {
  _direction = dir;
  float outside = Utils::ScreenBounds2D().extents.x + Utils::GetBounds(_renderer).extents.x;
  _rightBoundPos = {outside, Position().y};
  _leftBoundPos = {-outside, Position().y};
}

void ItemCloud::Move() {
  SetPosition(Position() + Dir() * (Time::Delta() * _speed));
  if (Position().x < _leftBoundPos.x) ResetPosition();
}

void CloudsContainer::Init() {
  Stop();
  for (auto& cloud : _clouds) cloud->Init(_direction);
}

void CloudsContainer::OnUpdate() {
  if (!_isMoving) return;
  for (auto& cloud : _clouds) cloud->Move();
}

void ItemCloudV::Activate(Vec3 p, float passSpeed, int passDirection) {
  position = p;
  transform->SetLocalPosition(p);
  SetActive(true);
  _defSpeed = passSpeed;
  direction = passDirection;
  active = true;
  if (_ShouldRescale) TR->SetLocalScale(Random::Range(1.0f, 1.3f));
  if (_ShouldRescale || speed == 0) speed = passSpeed;
}

void ItemCloudV::Hide() {
  active = false;
  SetActive(false);
}

void ItemCloudV::SetColor(bool anim, Color color) {
  Tween::KillTarget(_renderer);
  if (anim) {
    Tween::Color(_renderer, color, 0.8f);
  } else {
    _renderer->color = color;
  }
}

void ItemCloudV::EnterFrame() {
  if (!active) return;
  position.x += speed * static_cast<float>(direction) * Time::Delta();
  transform->SetLocalPosition(position);
}

void CloudSystem::OnFirstFrame() {
  if (!startsItself) return;
  Init();
  Activate();
  SetColor(colorClouds, false);
}

void CloudSystem::Init() {
  for (auto& cloud : arrayClouds) {
    cloud->Init();
    OnSpeedMultiplier.Remove(&*cloud, &ItemCloudV::SpeedMultiplier);  // heard once, however often this is called
    OnSpeedMultiplier.Add(cloud, &ItemCloudV::SpeedMultiplier);
  }
  Hide();
}

void CloudSystem::Activate() {
  for (auto& cloud : arrayClouds) cloud->Activate(cloud->defaultPosition, NewSpeed(), direction);
  cloudsState = 1;
}

void CloudSystem::SetColor(Color color, bool anim) {
  for (auto& cloud : arrayClouds) cloud->SetColor(anim, color);
}

void CloudSystem::Hide() {
  for (auto& cloud : arrayClouds) cloud->Hide();
  cloudsState = 0;
}

void CloudSystem::EnterFrame() {
  if (cloudsState == 0) return;
  for (auto& cloud : arrayClouds) {
    cloud->EnterFrame();
    if (cloud->position.x >= TR_Point1->LocalPosition().x) continue;
    cloud->Activate({TR_Point2->LocalPosition().x, cloud->defaultPosition.y}, NewSpeed(), direction);
  }
}

}  // namespace lumo
