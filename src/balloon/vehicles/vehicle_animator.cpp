/*
 * Builds the idle motions and tricks of the vehicles out of tweens. A flip squashes the root but
 * jumps and turns the visual pivot, whereas a dance hops the root itself and so carries everything
 * along. Flip and Dance return their running sequence, to which callers add a bump or a step for
 * each update. Init must come before the idle motion, because the bob and float are measured from
 * the rest height it reads.
 */
#include "balloon/vehicles/vehicle_animator.h"

#include "framework/ui/audio/manager_sounds.h"

namespace lumo::BalloonAdventure {

REGISTER_TYPE(SpecialAnimationOptions)
REGISTER_TYPE(JeepAnimator)
REGISTER_TYPE(AircraftAnimator)
REGISTER_TYPE(SeaShipsAnimator)
REGISTER_TYPE(SubmarineAnimator)

static constexpr float kCrouch = 0.9f, kCrouchTime = 0.15f, kStretchTime = 0.4f;

// Up in `firstSeconds`, then down and up for ever.
static void FloatAbout(const Ref<Transform>& body, float y, float by, float firstSeconds, float seconds) {
  // With y at 1 and by at 0.5 it goes to 1.5, then swings between 0.5 and 1.5. Both ends are
  // reckoned from y, so it doesn't drift.
  Tween::MoveLocalY(body, y + by, firstSeconds).OnComplete([=] {
    Tween::MoveLocalY(body, y - by, seconds).SetEase(Ease::InOutSine).SetLoops(-1, LoopType::Yoyo);
  });
}

// ---- the tricks

Sequence VehicleAnimator::Flip(Callback<> onLanded) {
  auto options = _specialAnimationOptions;
  // Read before the crouch shrinks it, so the stretch after take-off leads back to full size.
  Vec3 scale = transform->LocalScale();
  JumpOptions jump{.power = options->_jumpForce, .duration = options->_jumpDuration};
  Sequence flip;
  flip.Append(Tween::Scale(this, scale * kCrouch, kCrouchTime).SetEase(Ease::Linear));
  flip.AppendCallback([options] { ManagerSounds::PlayEffect(options->FlipJumpSfx(), 0, 0.1f); });
  flip.Append(Tween::JumpLocal(_visualPivot, _visualPivot->LocalPosition(), jump).SetEase(options->_jumpEase));
  flip.Join(Tween::Scale(this, scale, kStretchTime));
  // Times given to Insert count from the start of the sequence, crouch included: a start time of
  // 0.35 is 0.2 seconds into the jump.
  flip.Insert(options->_flipStartTime, Tween::Rotate(_visualPivot, {0, 0, 360}, options->_flipDuration, TurnMode::Add));
  flip.InsertCallback(options->_flipStartTime, [options] { ManagerSounds::PlayEffect(options->FlipRotateSfx()); });
  return flip.SetTarget(this).OnComplete([options, onLanded] {
    ManagerSounds::PlayEffect(options->FlipJumpDownSfx(), 0, 0.05f);
    onLanded();
  });
}

// From its full size, even when the squash of the flip before is still running.
Tween VehicleAnimator::Bump() {
  return Tween::Scale(_visualPivot, kCrouch, 0.1f).SetFrom(1.0f).SetLoops(2, LoopType::Yoyo);
}

void VehicleAnimator::PerformFlip(Callback<> onComplete) {
  // Runs after landing: for a width of 1 it goes to 0.81, 1.1 and back to 1 in 0.95 seconds.
  // onComplete is called as this begins, so the next trick needn't wait for it.
  auto squash = [this, onComplete, width = transform->LocalScale().x] {
    Sequence()
        .Append(Tween::ScaleX(_visualPivot, 0.81f * width, 0.35f))
        .Append(Tween::ScaleX(_visualPivot, 1.1f * width, 0.35f))
        .Append(Tween::ScaleX(_visualPivot, width, 0.25f));
    onComplete();
  };
  // The crouch delays the jump by 0.15 seconds, so the 0.2 second bump begins that much before
  // touchdown. With a jump of 1 second it lasts from 1.0 to 1.2 and the landing is at 1.15.
  Flip(squash).Insert(_specialAnimationOptions->_jumpDuration, Bump());
}

void VehicleAnimator::Hop(Sequence& dance, Vec3 to, JumpOptions jump, Ease ease) {
  // All three hops are built before the first one plays, so each reads the full height.
  float height = transform->LocalScale().y;
  dance.Append(Tween::ScaleY(this, height * kCrouch, kCrouchTime).SetEase(Ease::Linear));
  dance.AppendCallback(this, [this] { ManagerSounds::PlayEffect(_specialAnimationOptions->DanceJumpSfx(), 0, 0.1f); });
  dance.Append(Tween::Jump(this, to, jump).SetEase(ease));
  dance.Join(Tween::ScaleY(this, height, kStretchTime));
}

Sequence VehicleAnimator::Dance(Callback<> onComplete) {
  auto& options = *_specialAnimationOptions;
  // The hops aim at fixed places: from x of -3 they go to 2, to 9 and home again.
  Vec3 home = Position();
  Sequence dance;
  Hop(dance, home + Vec3{5, 0}, {options._jump1Force, 1, options._jump1Duration}, options._danceJump1Ease);
  Hop(dance, home + Vec3{12, 0}, {options._jump2Force, 1, options._jump2Duration}, options._danceJump2Ease);
  Hop(dance, home, {options._jump3Force, 1, options._jump3Duration}, options._danceJump3Ease);
  // Three crouches and two jumps: 0.45 + 1 + 1 = 2.45 with the default times, so the turn starts
  // at 2.7.
  float lastTakeOff = 3 * kCrouchTime + options._jump1Duration + options._jump2Duration;
  dance.Insert(lastTakeOff + 0.25f, Tween::Rotate(_visualPivot, {0, 0, -360}, options._flipDuration, TurnMode::Add));
  return dance.SetTarget(this).OnComplete(onComplete);
}

// ---- on wheels

void JeepAnimator::Bob(float power, float seconds) {
  // The old bob must go first, or two endless tweens would pull at the same height.
  Tween::KillTarget(_vehicleBody);
  FloatAbout(_vehicleBody, _restY, power, seconds, seconds);
}

void JeepAnimator::SwitchToBoost() {
  Bob(_shakePower * _boostShakePowerMultiplier, _shakeSpeed * _boostShakeSpeedMultiplier);
}

// The shadow stays on the road, and is the smaller the higher the vehicle is.
Sequence JeepAnimator::Dance(Callback<> onComplete) {
  Vec3 place = _shadow->Position(), scale = _shadow->LocalScale();
  float height = _visualPivot->Position().y - place.y;
  // Puts back the exact place and size, whatever the last update left.
  auto restore = [this, place, scale, onComplete] {
    _shadow->SetPosition(place);
    _shadow->SetLocalScale(scale);
    onComplete();
  };
  return VehicleAnimator::Dance(restore).OnUpdate([this, place, scale, height] {
    Vec3 above = _visualPivot->Position();
    _shadow->SetPosition(Vec3{above.x, place.y, 0});
    // At a normal height of 1, rising by 3 gives 1 / 4, a quarter of the size.
    _shadow->SetLocalScale(scale * (height / (above.y - place.y)));
  });
}

// ---- on and under the water

void SeaShipsAnimator::StartMovingAnimation() {
  Tween::ShakeScale(_body, {.duration = _shakeTime, .strength = _shakePower}).SetLoops(-1);
  // The first tilt covers half of a full swing, from level to one side, and so gets half the time.
  Tween::RotateLocal(_body, {0, 0, _rotatePower}, _rotateSpeed / 2).OnComplete(this, [this] {
    Tween::RotateLocal(_body, {0, 0, -_rotatePower}, _rotateSpeed)
        .SetEase(Ease::InOutSine)
        .SetLoops(-1, LoopType::Yoyo);
  });
  // The steer is optional. At a rate of 0.3 a turn takes 3.33 seconds.
  if (!_steer) return;
  Tween::RotateLocal(_steer, {0, 0, -360}, 1 / _steerRotationRate, TurnMode::Add).SetEase(Ease::Linear).SetLoops(-1);
}

// Unlike the base, it has no squash afterwards, and onComplete waits for the bump too.
void SeaShipsAnimator::PerformFlip(Callback<> onComplete) {
  Flip(onComplete).Insert(_specialAnimationOptions->_jumpDuration, Bump());
}

void SubmarineAnimator::Init() {
  _restY = _body->LocalPosition().y;
  _restScale = _body->LocalScale();
}

void SubmarineAnimator::StartMovingAnimation() {
  Tween::ShakeScale(_body, {.duration = _scalingSpeed, .strength = _scaleValue}).SetLoops(-1);
  FloatAbout(_body, _restY, _yOffset, _moveDuration / 2, _moveDuration);
}

void SubmarineAnimator::PerformFlip(Callback<> onComplete) {
  Tween::KillTarget(_body);
  _body->SetLocalScale(_restScale);  // or each flip would keep a bit of the shake that it broke off
  // The idle motion was killed above, so it is started anew on landing, before the caller hears of
  // it.
  Flip([this, onComplete] {
    StartMovingAnimation();
    onComplete();
  });
}

}  // namespace lumo::BalloonAdventure
