#include "pets/train/ride.h"

namespace lumo::Pets {

REGISTER_TYPE(ItemVehicle)

Routine ItemVehicle::EnterFrame(float time) {
  SetPosition(Vec2(-Utils::ScreenBorders2D().x - 10, Position().y));
  co_await DriveTo(0, time, Ease::OutSine);
}

Routine ItemVehicle::ExitFrame(float time) { return DriveTo(Utils::ScreenBorders2D().x + 15, time, Ease::Linear); }

Routine ItemVehicle::DriveTo(float x, float time, Ease ease) {
  MovingContentFloat();
  co_await Tween::MoveX(this, x, time).SetEase(ease);
  StopMovingContentFloat();
}

void ItemVehicle::MovingContentFloat() {
  constexpr float floatY = 0.06f;
  FlagAnimator->SetBool("moving", true);
  for (auto& part : Utils::GetMergedArray(_bodies, _wheels)) {
    Tween::KillTarget(part);
    Tween::MoveLocalY(part, -floatY, 0.7f).OnComplete(this, [part] {
      Tween::MoveLocalY(part, floatY, 0.7f).SetEase(Ease::Linear).SetLoops(-1, LoopType::Yoyo);
    });
  }
  for (auto& wheel : _wheels)
    Tween::Rotate(wheel, {0, 0, -360}, 0.5f, TurnMode::Add).SetEase(Ease::Linear).SetLoops(-1);
}

void ItemVehicle::StopMovingContentFloat() {
  FlagAnimator->SetBool("moving", false);
  for (auto& part : Utils::GetMergedArray(_bodies, _wheels)) {
    Tween::KillTarget(part);
    Tween::MoveLocalY(part, 0, 0.7f);
  }
  for (auto& wheel : _wheels) Tween::Rotate(wheel, Vec3(), 0.5f);
}

}  // namespace lumo::Pets
