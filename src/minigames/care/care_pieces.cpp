#include "minigames/care/care_pieces.h"

#include "framework/core/manager_time.h"

namespace lumo::Care {

REGISTER_TYPE(CarriedItem)
REGISTER_TYPE(SwellingPlace)

Routine ScriptPause(float seconds) {
  co_await Seconds(seconds);
  MiniGameBase::childHelper->Playing();
}

void After(const Ref<Component>& owner, float seconds, std::function<void()> action) {
  ManagerTime::Delay(seconds, {&*owner, std::move(action)});
}

void PopUp(const Ref<Transform>& thing, float seconds, Ease ease) {
  thing->SetActive(true);
  thing->SetLocalScale(0);
  Tween::Scale(thing, 1.0f, seconds).SetEase(ease);
}

void CarriedItem::TouchDown() {
  constexpr int heldOrder = 100;
  ManagerSounds::PlayEffect(_pickUpSound);
  ManagerSounds::PlayBackground("fx_sparklesdrag");
  SetSortingOrder(heldOrder);
  Tween::KillTarget(this);
  Tween::Scale(this, defaultScale * _autoScaleValue, _autoScaleTime);
}

void CarriedItem::LeaveHand() {
  ManagerSounds::StopSound("fx_sparklesdrag");
  Tween::KillTarget(this);
  Tween::Scale(this, defaultScale, _autoScaleTime);
}

void CarriedItem::CheckConditions() {
  LeaveHand();
  JudgeDrop();
}

void CarriedItem::ShakeAndBack() {
  PlayTryAgain();
  GoHome({.jump = _jumpAfterShake});
}

void CarriedItem::ToBack(bool anim) {
  if (!anim) return ItemDrag::ToBack(false);
  PlayTryAgain();
  HopHome(_plainJump);
}

void CarriedItem::HopHome(float seconds) { GoHome({.shake = 0, .pause = 0, .jump = seconds, .tinted = false}); }

void CarriedItem::ArrivedHome() {
  SetSortingOrder(_restOrder);
  SetState(kReady);
}

void SwellingPlace::Touching() {
  if (state != kOpen || std::exchange(_touching, true)) return;
  ManagerSounds::PlayEffect(_hoverSound);
  Tween::KillTarget(transform);
  Tween::Scale(this, _hoverScale, 0.1f);
}

}  // namespace lumo::Care
