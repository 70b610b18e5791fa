#include "minigames/story/delivery.h"

namespace lumo::Story {

REGISTER_TYPE(Cargo)
REGISTER_TYPE(RollingWheel)
REGISTER_TYPE(LoadingVehicle)

// ---- cargo

void Cargo::Init() {
  Product::Init();
  _mainParent = transform->Parent();
}

void Cargo::ShowShadow(bool isShown) {
  if (Go_Shadow) Go_Shadow->SetActive(isShown);
}

void Cargo::TouchDown() {
  Product::TouchDown();
  ShowShadow(false);
}

void Cargo::ArrivedHome() {
  Product::ArrivedHome();
  ShowShadow(true);
}

void Cargo::ToBack(bool anim) {
  if (!anim) transform->SetParent(_mainParent, false);
  Product::ToBack(anim);
}

Tween Cargo::JumpInto(const Ref<Transform>& holder, Vec3 place, float scale, float seconds) {
  SetState(kTaken);
  Tween::KillTarget(this);
  Vec3 held = Position();
  transform->SetParent(holder, false);  // a mirrored holder must not leave it turned over
  SetPosition(held);
  Tween::Scale(this, scale, seconds);
  return Tween::JumpLocal(this, place, {.power = 4, .duration = seconds});
}

// ---- vehicles

void RollingWheel::OnLateUpdate() {
  float facing = transform->Parent()->WorldScale().x < 0 ? -1.0f : 1.0f;
  transform->SetAngle(-facing * Position().x / radius * kRadToDeg);
}

void LoadingVehicle::Touching() {
  if (_touching) return;
  ManagerSounds::PlayEffect(_touchSound);
  Highlight(true, 0.1f);
}

void LoadingVehicle::TouchingOut(bool anim) {
  if (_touching || !anim) Highlight(false, anim ? 0.1f : 0);
}

void LoadingVehicle::Highlight(bool on, float seconds) {
  _touching = on;
  Tween::KillTarget(TR_BoxMain);
  Tween::KillTarget(SR_Light);
  Tween::Scale(TR_BoxMain, on ? _swell : 1, seconds);
  Tween::Fade(SR_Light, on ? 1 : 0, seconds);
}

Vec2 LoadingVehicle::HelpPoint() const {
  return Lerp(TR_PointBoxContentLeft->Position(), TR_PointBoxContentRight->Position(), 0.5f) + Vec3{0, 1};
}

LoadingVehicle::Seat LoadingVehicle::NextSeat() {
  Vec3 spot = TR_PointBoxContentRight->LocalPosition();
  spot.x = Random::Range(TR_PointBoxContentLeft->LocalPosition().x, spot.x);
  return {spot, _indexZ++};
}

Tween LoadingVehicle::Load(const Ref<ItemDrag>& item, float behindWallAfter) {
  placeID.clear();
  Seat seat = NextSeat();
  ManagerTime::Delay(behindWallAfter, {this, [item, seat] { item->SetSortingOrder(seat.order); }});
  return item->Get<Cargo>()->JumpInto(TR_Box, seat.spot, loadScale);
}

void LoadingVehicle::Bob(float seconds) {
  Tween::MoveLocalY(TR_CarShell, -0.1f, seconds).SetEase(Ease::Linear).SetLoops(-1, LoopType::Yoyo);
}

}  // namespace lumo::Story
