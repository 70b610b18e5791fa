#include "balloon/ride/exit_sign.h"

#include "balloon/ride/item_balloon.h"
#include "framework/ui/audio/manager_sounds.h"
#include "framework/ui/utils.h"

namespace lumo::BalloonAdventure {

REGISTER_TYPE(BalloonAdventure::ExitSystem2)
REGISTER_TYPE(BalloonAdventure::ExitSystem)

void ExitSystem2::Show() {
  constexpr float kMargin = 1.1f;
  WorldBox safe = lumo::Utils::ScreenBounds2DSafe();
  SetPosition(Vec2{safe.center.x - safe.extents.x + kMargin, safe.center.y + safe.extents.y - kMargin});
  SetActive(true);
  TR_X->SetLocalScale(1);
  SR_Back->SetAlpha(0);
  Text_Instruction->SetAlpha(0);
  ShowTwoTaps(false);
  _state = State::Idle;
}

void ExitSystem2::OnUpdate() {
  for (const Touch& touch : Input::Touches()) {
    if (Input::IsOverUi(touch.fingerId) || !IsActiveAndEnabled()) continue;
    if (touch.phase == TouchPhase::Began) Press(Vec2(Camera::Main()->ScreenToWorld(touch.position)));
    if (touch.phase == TouchPhase::Ended) Release();
  }
}

void ExitSystem2::Press(Vec2 point) {
  if (_state == State::FirstPress || _state == State::SecondPress) return;
  ShowTwoTaps(false);
  // Who pops a balloon behind the sign, and taps it twice as the smallest do, doesn't want to leave.
  const Ref<Collider> behind = Query::At(point, kTouchables);
  if (!buttonCollider2D->Contains(point) || (behind && behind->Get<ItemBalloon>())) {
    _state = State::Idle;
    return FadeInstruction(0);
  }
  ScaleMark(1.2f);
  // After a second it's a first tap again, or whoever taps once, looks at the sign and taps twice would never get out.
  if (_state == State::Armed && Time::Real() - _firstPress <= 1) {
    _state = State::SecondPress;
    return;
  }
  _state = State::FirstPress;
  _firstPress = Time::Real();
  FadeInstruction(1);
}

void ExitSystem2::Release() {
  if (_state == State::Idle || _state == State::Armed) return;
  ScaleMark(1);
  if (_state == State::FirstPress) {
    _state = State::Armed;
    return ShowTwoTaps(true);
  }
  _state = State::Idle;
  FadeInstruction(0);
  ManagerSounds::PlayEffect("fx_page17");
  if (Time::Real() - _firstPress <= 1) ExitEvent().Raise();
}

void ExitSystem2::ScaleMark(float to) {
  Tween::KillTarget(TR_X);
  Tween::Scale(TR_X, to, 0.1f);
}

// The plate behind the words goes with them: empty, it would only hide balloons.
void ExitSystem2::FadeInstruction(float to) {
  for (Ref<Renderer> part : {Ref<Renderer>(Text_Instruction), Ref<Renderer>(SR_Back)}) {
    Tween::KillTarget(part);
    Tween::Fade(part, to, 0.05f);
  }
}

// For those who can't read.
void ExitSystem2::ShowTwoTaps(bool show) {
  Tween::KillTarget(TR_Hand);
  TR_Hand->SetActive(show);
  if (!show) return;
  constexpr Vec3 kLifted{0.4f, -0.4f, 0};
  TR_Hand->SetLocalPosition(kLifted);
  Sequence taps;
  for (int tap = 0; tap < 2; ++tap) {
    taps.Append(Tween::MoveLocal(TR_Hand, Vec3{}, 0.15f)).Append(Tween::MoveLocal(TR_Hand, kLifted, 0.15f));
  }
  taps.AppendInterval(0.7f).SetLoops(-1).SetTarget(TR_Hand);
}

}  // namespace lumo::BalloonAdventure
