#include "pets/train/ride.h"

namespace lumo::Pets {

REGISTER_TYPE(ItemVehicle)

void ItemVehicle::OnWake() {
  _defPos = Position();
  SetActive(false);  // until it enters
}

Routine ItemVehicle::SetPosition(float time, Ease ease, float from, float to) {
  SetActive(true);
  SetPosition(Vec2(from, Position().y));
  co_await DriveTo(to, time, ease);
  PositionEnterAction.Raise();
}

Routine ItemVehicle::EnterFrame(float time) {
  return SetPosition(time, Ease::OutSine, -Utils::ScreenBorders2D().x - 10, _defPos.x);
}

Routine ItemVehicle::ExitFrame(float time, Ease ease) { return DriveTo(Utils::ScreenBorders2D().x + 15, time, ease); }

Routine ItemVehicle::DriveTo(float x, float time, Ease ease) {
  MovingContentFloat();
  co_await Tween::MoveX(this, x, time).SetEase(ease);
  StopMovingContentFloat();
}

void ItemVehicle::SetMoving(bool isMoving) {
  FlagAnimator->SetBool("moving", isMoving);
  for (auto& part : GetAllInChildren<RollingStock>()) part->OnMovingContent(isMoving);
}

}  // namespace lumo::Pets
