#include "balloon/ride/item_balloon.h"

#include "balloon/utils.h"
#include "engine/time/sixtieths.h"
#include "framework/ui/audio/manager_sounds.h"

namespace lumo::BalloonAdventure {

REGISTER_TYPE(BalloonAdventure::ItemBalloon)

Vec2 PointEdge() { return Vec2(Utils::ScreenBounds2D().extents) + Vec2{5, 0}; }

void ItemBalloon::SetBodyData(const DataShape& shape, Color colorBody) {
  SR_Body->sprite = shape.body;
  SR_Blik->sprite = shape.cover;
  SR_Body_Stroke->sprite = shape.stroke;
  SR_Body->color = colorBody;
  if (setParticleColor && PS_Blow) PS_Blow->SetColor(colorBody);
}

void ItemBalloon::SetBalloonValue(const DataElement& element) {
  dataElement = element;
  SetBalloonIcon(element.sprite);
}

void ItemBalloon::Activate(const DataSpawnPoint& spawnPoint, float scale, float ySpeed, bool isClassicLevel) {
  SetActive(true);
  SetPosition(Vec3(spawnPoint.p1, 0));
  transform->SetLocalScale(isClassicLevel ? scale * 1.1f : scale);
  _ySpeed = spawnPoint.GetSpeedScale() * ySpeed;
  _isClassicLevel = isClassicLevel;
  _additionalAccel = isClassicLevel ? 5 : 0;
  _t = Random::Range(0.0f, 2.0f);
  Swing();
  SetBalloonIcon(SR_Icon->sprite);
  colliderBalloon->SetEnabled(true);
  Utils::StartFloatingInTheAir(_visualContainer);
  if (PS_Blow) PS_Blow->Hide();
  _state = State::Flying;
}

void ItemBalloon::EnterFrame(float speedScale, float speed) {
  if (_state == State::Flying) return Fly(speedScale, speed);
  if (_state != State::Popping) return;
  _t -= Time::Delta();
  if (_t <= 0) _state = State::Popped;
}

// In the classic level it shoots off and slows down; elsewhere it drifts past with the landscape.
void ItemBalloon::Fly(float speedScale, float speed) {
  constexpr float kSky = 13, kAdditionalAccelDamp = 0.15f;
  _t += Time::Delta();
  Vec3 place = Position();
  if (place.y >= kSky || place.x <= -PointEdge().x) _state = State::Escaped;
  if (_isClassicLevel) {
    place.y += (_ySpeed + _additionalAccel) * Time::Delta() * speedScale;
    _additionalAccel = std::max(_additionalAccel - kAdditionalAccelDamp * Sixtieths(), 0.0f);
  } else {
    place.x += speed;
    place.y += _ySpeed * Time::Delta();
  }
  SetPosition(place);
  Swing();
}

void ItemBalloon::Swing() {
  constexpr float _RotationPower = 10, _RotationSpeed = 1.3f;
  transform->SetAngle(_RotationPower * std::sin(_t * _RotationSpeed));
}

void ItemBalloon::Blow() {
  _state = State::Popping;
  _t = 2;
  _visualContainer->SetActive(false);
  colliderBalloon->SetEnabled(false);
  if (PS_Blow) PS_Blow->Play();
  Utils::StopFloatingInAir(_visualContainer);
  ManagerSounds::PlayEffect(soundClipTap);
}

void ItemBalloon::Hide() {
  Utils::StopFloatingInAir(_visualContainer);
  colliderBalloon->SetEnabled(false);
  SetActive(false);
  _visualContainer->SetActive(true);
  _state = State::Hidden;
}

}  // namespace lumo::BalloonAdventure
