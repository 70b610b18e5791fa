#include "minigames/care/care_pieces.h"

#include "framework/core/manager_time.h"

namespace lumo::Care {

REGISTER_TYPE(CarriedItem)
REGISTER_TYPE(SwellingPlace)

void After(const Ref<Component>& owner, float seconds, std::function<void()> action) {
  ManagerTime::Delay(seconds, {&*owner, std::move(action)});
}

void PopUp(const Ref<Transform>& thing, float seconds, Ease ease) {
  thing->SetActive(true);
  thing->SetLocalScale(0);
  Tween::Scale(thing, 1.0f, seconds).SetEase(ease);
}

CarriedItem::CarriedItem() {
  _manner = {.pickUpSound = "fx_take1", .heldOrder = 100};
  _autoScaleValue = 1.1f;
}

void CarriedItem::CheckConditions() {
  LeaveHand();
  JudgeDrop();
}

void SwellingPlace::Touching() {
  if (state != kOpen || std::exchange(_touching, true)) return;
  ManagerSounds::PlayEffect(_hoverSound);
  Tween::KillTarget(transform);
  Tween::Scale(this, _hoverScale, 0.1f);
}

}  // namespace lumo::Care
