#include "toolkit/scenery/bees_and_flowers_scenery.h"

#include "framework/ui/audio/manager_sounds.h"
#include "framework/ui/audio/speech.h"
#include "framework/ui/utils.h"
#include "toolkit/effects/effects.h"

namespace lumo {

REGISTER_TYPE(Bear_BeesAndFlowers)
REGISTER_TYPE(ItemSun_BeesAndFlowers)
REGISTER_TYPE(ItemFire)

void Bear_BeesAndFlowers::Init() {
  SetActive(true);
  WorldBox safe = Utils::ScreenBounds2DSafe();
  float outside = Utils::GetBounds(_visualForBounds).extents.x + 0.4f, y = Position().y + 2.43f;
  _jumpPosition = {Utils::ScreenBounds2D().extents.x + outside, y};
  _jumpPositionLeft = {safe.center.x + safe.extents.x + outside, y};
  _isInScreen = true;
  UpdateTimer();
}

void Bear_BeesAndFlowers::OnUpdate() {
  if (_isInScreen) return;
  _timer -= Time::Delta();
  if (_timer > 0 || Speech::IsNobodyThere()) return;
  UpdateTimer();
  LookIntoScreen();
}

void Bear_BeesAndFlowers::LookIntoScreen() {
  _isInScreen = true;
  auto from = static_cast<float>(side != 0 ? side : Utils::RandomDirection());
  Vec3 place = Position();
  place.x = from > 0 ? _jumpPosition.x : -_jumpPositionLeft.x;
  SetPosition(place);
  Sequence peek;
  peek.SetTarget(this);
  peek.Append(Tween::Rotate(this, {0, 0, _rotationValue * from}, 0.6f).SetEase(Ease::InSine));
  peek.AppendInterval(0.006f);
  peek.AppendCallback(this, [] { ManagerSounds::PlayEffect(GlobalSfx::BearLook); });
  peek.AppendInterval(_lookInScreenDuration);
  peek.Append(Tween::Rotate(this, {}, 0.48f));
  peek.OnComplete(this, [this] { _isInScreen = false; });
}

void Bear_BeesAndFlowers::JumpFromScreen() {
  _shadow->SetActive(false);
  Tween::Scale(this, _finalScale, _jumpDuration);
  Jump(_jumpPosition, _jumpPower, 2, _jumpDuration).OnComplete(this, &Bear_BeesAndFlowers::Activate);
}

Tween Bear_BeesAndFlowers::Jump(Vec3 endValue, float jumpPower, int numJumps, float duration) {
  float firstHalfHop = duration / static_cast<float>(2 * numJumps);
  CallLater(firstHalfHop, {this, [] { ManagerSounds::PlayEffect(GlobalSfx::BearJump); }});
  Vec3 end{endValue.x, Position().y, Position().z};
  return Tween::Jump(this, end, {.power = jumpPower, .jumps = numJumps, .duration = duration});
}

void Bear_BeesAndFlowers::Activate() {
  _shadow->SetActive(false);
  _hasJumped = true;
  _isInScreen = false;
  SetPosition(_jumpPosition);
}

void ItemSun_BeesAndFlowers::Init() {
  GoZooming();
  _counter = 0;
  UpdateTimer();
}

void ItemSun_BeesAndFlowers::OnUpdate() {
  _counter += Time::Delta();
  if (_counter < _timer) return;
  RunFunnyAnimation();
  _counter = 0;
  UpdateTimer();
}

void ItemSun_BeesAndFlowers::RunFunnyAnimation() { Utils::GetRandomBoolean() ? Satisfy() : Laugh(); }

void ItemFire::ResetContent() {
  SR->color = Color::White;
  SetActive(true);
  clicked = false;
}

void ItemFire::PutOut() {
  state = 0;
  PopAway(this);
}

}  // namespace lumo
