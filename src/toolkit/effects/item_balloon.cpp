#include "toolkit/effects/item_balloon.h"

#include "framework/ui/audio/manager_sounds.h"
#include "toolkit/effects/balloon_system.h"

namespace lumo {

REGISTER_TYPE(ItemBalloon)

static constexpr float _rotationPower = 10, _rotationSpeed = 1.3f;
static constexpr float _swingPower = 1, _swingSpeed = 0.5f;

void ItemBalloon::Place() {
  transform->SetLocalPosition(Vec3(_currentPosition));
  transform->SetAngle(_rotationPower * std::sin(_t * _rotationSpeed));
}

void ItemBalloon::Activate(Vec2 p, float speed) {
  Tween::KillId(transform, true);  // it may still be leaving
  colliderBalloon->SetEnabled(true);
  _initialPosition = Position();
  _t = Random::Range(0.0f, 2.0f);
  _default = p;
  _currentPosition = {p.x + _swingPower * std::sin(_swingSpeed * _t), p.y};
  Place();
  SetActive(true);
  GO_Content->SetActive(true);
  if (PS_Blow) PS_Blow->Hide();
  transform->SetLocalScale(Random::Range(0.92f, 1.0f));
  _speed = speed;
  _state = kFlying;
}

void ItemBalloon::EnterFrame(Direction direction) {
  if (_state == kBursting) {
    _t -= Time::Delta();
    if (_t <= 0) _state = kDone;
  }
  if (_state != kFlying) return;
  _t += Time::Delta() * _swingSpeed;
  float sway = _swingPower * std::sin(_swingSpeed * _t);
  if (direction == Direction::DOWN) {  // as the air sees it: the balloon rises
    _currentPosition.x = _default.x + sway;
    _currentPosition.y += _speed * Time::Delta() * BalloonSystem::balloonSpeedScale;
  } else if (direction == Direction::LEFT) {
    _currentPosition.y = _default.y + sway;
    _currentPosition.x -= _speed * Time::Delta();
  }
  Place();
}

void ItemBalloon::Blow() {
  constexpr float burstTime = 2;
  _state = kBursting;
  _t = burstTime;
  GO_Content->SetActive(false);
  colliderBalloon->SetEnabled(false);
  if (PS_Blow) PS_Blow->Play();
  ManagerSounds::PlayEffect(audioClip);
}

void ItemBalloon::SetBodyData(Color colorBody) {
  SR_Body->color = colorBody;
  if (setParticleColor && PS_Blow) PS_Blow->SetColor(colorBody);
}

void ItemBalloon::Hide() {
  colliderBalloon->SetEnabled(false);
  SetActive(false);
  _state = kIdle;
}

void ItemBalloon::SetBalloonIcon(const Ref<Sprite>& sprite) {
  if (SR_Icon) SR_Icon->sprite = sprite;
}

void ItemBalloon::SetBalloonIconWithSizer(const Ref<Sprite>& sprite) {
  if (!_iconSpriteSizer || !SR_Icon) return;
  SR_Icon->SetActive(false);
  _iconSpriteSizer->SetSprite(sprite);
  _iconSpriteSizer->SetActive(true);
}

}  // namespace lumo
