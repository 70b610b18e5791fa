/*
 * Moves a vehicle through its life: Init measures and hides it, Activate slides it in, UpdateFrame
 * runs once a frame, and tricks start through TryMakeAction. Init must come first, since the rest
 * uses the animator, boost and resting place that it stores. _isDoingAction is the lock shared by
 * tricks, boosts and the trip off the screen, while _isMoving tells whether wheels turn or a trail
 * shows. Callbacks passed in run when the tween or routine behind them ends.
 */
#include "balloon/vehicles/vehicle.h"

#include "balloon/utils.h"
#include "balloon/vehicles/vehicle_animator.h"
#include "balloon/vehicles/vehicle_boost.h"
#include "engine/puppet/puppet.h"
#include "framework/ui/audio/manager_sounds.h"

namespace lumo::BalloonAdventure {

REGISTER_TYPE(ItemChar)
REGISTER_TYPE(Wheel)
REGISTER_TYPE(VehicleWithWheels)
REGISTER_TYPE(VehicleWithExhaust)

void ItemChar::PlayAnim(CharAnimName animName) {
  // The enum's own name is the trigger, so renaming a value changes which trigger is set.
  if (std::string trigger(EnumName(animName)); !trigger.empty()) _animator->SetTrigger(trigger);
}

// ---- coming and going

void VehicleBase::Init(Vec3 startPos) {
  _customAnimator = Get<VehicleAnimator>();
  _boost = Get<VehicleBoost>();
  _customAnimator->Init();
  SetActive(false);
  _boost->Init();
  _startPos = startPos;
  _curX = startPos.x;
  // Adds to what is there, so the width is right for a single Init.
  for (auto& renderer : _renderersForWidthCalculation) _objectWidth += renderer->WorldBounds().width;
  ManagerSounds::PlayBackground(SfxName::engineSfx, 0, 0, _endingeVolume);
}

// A full width beyond the left edge: extents of 9 and a width of 3 give -12.
float VehicleBase::OffScreenX() const { return -(Utils::ScreenBounds2D().extents.x + _objectWidth); }

void VehicleBase::Activate(Callback<> onComplete) {
  // Placed outside before it is shown, or it would appear for a moment at its old place.
  SetPosition(Vec3{OffScreenX(), _startPos.y, 0});
  SetActive(true);
  SetMovingOn();
  _customAnimator->StartMovingAnimation();
  PlayDriverAnimation(ItemChar::CharAnimName::idle);
  Sequence().Append(EnterScene(onComplete)).AppendInterval(0.25f).AppendCallback(this, &VehicleBase::DoBeep);
}

// The callback runs before the destruction, so it still finds the vehicle.
void VehicleBase::Deactivate(Callback<> onComplete) {
  onComplete();
  Destroy(Ref<SceneObject>(object));
}

Tween VehicleBase::EnterScene(Callback<> onComplete) {
  return Tween::MoveX(this, _curX, _sceneEnterDuration).SetEase(_sceneEnterEase).OnComplete(onComplete);
}

void VehicleBase::ExitScene(Callback<> onComplete) {
  // Stays set after the exit is over; EnterBackToScene clears it. Until then TryMakeAction refuses
  // every trick.
  _isDoingAction = true;
  _curX = OffScreenX();
  // Halved again on the way back, so the two calls must come in pairs: 1 becomes 2, then 1 again.
  _sceneEnterDuration *= 2;
  EnterScene(onComplete);
}

void VehicleBase::EnterBackToScene(Callback<> onComplete) {
  Log::Info("enter position: " + std::to_string(Position().x) + " curx: " + std::to_string(_curX));
  _curX = _startPos.x;
  _sceneEnterDuration /= 2;
  EnterScene({this, [this, onComplete] {
                onComplete();
                _isDoingAction = false;
                DoBeep();
              }});
}

void VehicleBase::DoBeep() { ManagerSounds::PlayEffect(_beepSfx, 0, 0, false, {}, 0.5f); }

// ---- driving

void VehicleBase::StartVehicle(Callback<> onComplete) {
  SetMovingOn();
  onComplete();
}

void VehicleBase::UpdateFrame(float) {
  if (_isMoving && _isInBoost) MoveDuringBoost();
}

// Without `anim`, or with no trick running, the brake begins at once.
void VehicleBase::StopVehicle(bool anim, Callback<> onComplete) {
  if (anim && _isDoingAction) {
    StartRoutine(StopAfterAction(onComplete));
  } else {
    DoBrake(onComplete);
  }
}

Routine VehicleBase::StopAfterAction(Callback<> onComplete) {
  while (_isDoingAction) co_await NextFrame();
  DoBrake(onComplete);
}

// Lurches 0.23 forward in 0.11 seconds with the nose dipping, then settles back at x in 0.3. The
// sequence is kept in _brake because IsDoingAction asks whether it is still active.
void VehicleBase::DoBrake(Callback<> onComplete) {
  constexpr float inertionOffset = 0.23f, inertionDuration = 0.11f, backToNormalStateDuration = 0.3f;
  constexpr float bodyRotationAmount = 1.1f;
  SetMovingOff();
  float x = transform->LocalPosition().x;
  _brake = Sequence()
               .Append(Tween::MoveLocalX(this, x + inertionOffset, inertionDuration).SetEase(Ease::Linear))
               .Join(Tween::RotateLocal(this, {0, 0, -bodyRotationAmount}, inertionDuration).SetEase(Ease::Linear))
               .Append(Tween::MoveLocalX(this, x, backToNormalStateDuration).SetEase(Ease::Linear))
               .Join(Tween::RotateLocal(this, {}, backToNormalStateDuration).SetEase(Ease::Linear))
               .SetTarget(this)
               .OnComplete(onComplete);
}

// ---- tricks

bool VehicleBase::TryMakeAction(VehicleAction vehicleAction, Callback<> onComplete) {
  // A refused trick doesn't call onComplete; the caller has just the false to go by.
  if (IsDoingAction()) return false;
  if (vehicleAction == VehicleAction::Boost) StartRoutine(PerformBoost(onComplete));
  if (vehicleAction == VehicleAction::Flip) _customAnimator->PerformFlip(BeginTrick(onComplete));
  if (vehicleAction == VehicleAction::Dance) _customAnimator->PerformDance(BeginTrick(onComplete));
  return true;
}

Callback<> VehicleBase::BeginTrick(Callback<> onComplete) {
  SetMovingOff();
  _isDoingAction = true;
  PlayDriverAnimation(ItemChar::CharAnimName::happy);
  // The lock is released before onComplete, so the callback may begin the next trick straight
  // away.
  return {this, [this, onComplete] {
            SetMovingOn();
            _isDoingAction = false;
            onComplete();
          }};
}

// Leaves _isMoving alone, since UpdateFrame follows the curve only while the vehicle moves. The
// effect starts to fade at FadeTime, but the lock holds until the whole curve has been played.
Routine VehicleBase::PerformBoost(Callback<> onComplete) {
  _isInBoost = _isDoingAction = true;
  _curveTimer = 0;
  PlayDriverAnimation(ItemChar::CharAnimName::wow);
  _customAnimator->SwitchToBoost();
  OnBoostStartHandleBoostAnim();
  CallLater(_boostCurve->FadeTime(), {this, &VehicleBase::OnBoostEndHandleBoostAnim});
  co_await Seconds(Utils::GetFullTime(_boostCurve->curve));

  _customAnimator->SwitchFromBoost();
  // Frames seldom end exactly on the curve's last key, so the resting place is set outright.
  SetPosition(_startPos);
  _isInBoost = _isDoingAction = false;
  onComplete();
}

void VehicleBase::MoveDuringBoost() {
  // With a start x of -3, an offset of 4 and a curve value of 0.5, x is -1.
  SetPosition(Vec3{_startPos.x + _boostCurve->curve.At(_curveTimer) * _xOffset, _startPos.y, 0});
  _curveTimer += Time::Delta();
}

// ---- the kinds

void Wheel::Init() { r = Get<SpriteRenderer>()->WorldBounds().height / 2 * transform->LocalScale().y; }

void Wheel::UpdateFrame(float speed) {
  constexpr float kGrip = 0.8f;  // of the turn that rolling would give
  // Distance over radius is the angle in radians, turned into degrees here. A speed of 0.1 on a
  // radius of 0.5 gives 11.46 degrees, of which 0.8 is 9.17; subtracting turns it clockwise.
  transform->SetAngles({0, 0, transform->Angles().z - speed * 180 / (r * kPi) * kGrip});
}

void VehicleWithWheels::Init(Vec3 startPos) {
  // Measured while the base has not yet hidden the vehicle.
  for (auto& wheel : _arrayWheels) wheel->Init();
  VehicleBase::Init(startPos);
}

void VehicleWithWheels::UpdateFrame(float speed) {
  VehicleBase::UpdateFrame(speed);
  if (!_isMoving) return;
  for (auto& wheel : _arrayWheels) wheel->UpdateFrame(speed);
}

void VehicleWithWheels::OnBoostStartHandleBoostAnim() { _boost->EnableEffect(); }
void VehicleWithWheels::OnBoostEndHandleBoostAnim() { _boost->DisableEffect(); }

void VehicleWithExhaust::SetMovingOn() {
  if (!std::exchange(_isMoving, true)) _boost->EnableEffect();  // or the trail would begin again from nothing
}

void VehicleWithExhaust::SetMovingOff() {
  if (std::exchange(_isMoving, false)) _boost->DisableEffect();
}

// Needs the boost component to be a ParticleBoost. Each speeding up is undone by one slowing down.
void VehicleWithExhaust::OnBoostStartHandleBoostAnim() { Get<ParticleBoost>()->SpeedUpParticles(); }
void VehicleWithExhaust::OnBoostEndHandleBoostAnim() { Get<ParticleBoost>()->SlowDownParticles(); }

}  // namespace lumo::BalloonAdventure
