#pragma once

#include "balloon/utils.h"

// How a vehicle moves while it drives, and its two tricks: the flip and the dance.

namespace lumo::BalloonAdventure {

class SpecialAnimationOptions : public DataAsset {
  FIELDS(DataAsset, _jumpDuration, _jumpForce, _flipDuration, _flipStartTime, _jumpEase, _onJumpSfxes, _onJumpDownSfxes,
         _onFlipRotateSfxes, _jump1Force, _jump1Duration, _jump2Force, _jump2Duration, _jump3Force, _jump3Duration,
         _danceJump1Ease, _danceJump2Ease, _danceJump3Ease, _jumpSfxes)
  // The flip.
  float _jumpDuration = 1, _jumpForce = 1, _flipDuration = 1, _flipStartTime = 0;
  Ease _jumpEase = Ease::Linear;
  std::vector<std::string> _onJumpSfxes, _onJumpDownSfxes, _onFlipRotateSfxes;
  // The three hops of the dance.
  float _jump1Force = 3.5f, _jump1Duration = 1, _jump2Force = 3.5f, _jump2Duration = 1;
  float _jump3Force = 5, _jump3Duration = 1;
  Ease _danceJump1Ease = Ease::Linear, _danceJump2Ease = Ease::Linear, _danceJump3Ease = Ease::Linear;
  std::vector<std::string> _jumpSfxes;

  // Any one of its list.
  std::string FlipJumpSfx() const { return Utils::GetRandomElement(_onJumpSfxes); }
  std::string FlipRotateSfx() const { return Utils::GetRandomElement(_onFlipRotateSfxes); }
  std::string FlipJumpDownSfx() const { return Utils::GetRandomElement(_onJumpDownSfxes); }
  std::string DanceJumpSfx() const { return Utils::GetRandomElement(_jumpSfxes); }
};

// Sits on the vehicle's root, which hops in the dance; `_visualPivot` is all that is seen of it, and turns over.
class VehicleAnimator : public Component {
  FIELDS(Component, _specialAnimationOptions, _visualPivot)
  virtual void Init() {}
  virtual void StartMovingAnimation() = 0;
  virtual void SwitchToBoost() {}
  virtual void SwitchFromBoost() {}
  virtual void PerformFlip(Callback<> onComplete);
  void PerformDance(Callback<> onComplete) { Dance(onComplete); }

 protected:
  Sequence Flip(Callback<> onLanded);
  Tween Bump();  // as it comes down
  virtual Sequence Dance(Callback<> onComplete);
  Ref<SpecialAnimationOptions> _specialAnimationOptions;
  Ref<Transform> _visualPivot;

 private:
  void Hop(Sequence& dance, Vec3 to, JumpOptions jump, Ease ease);
};

// Bobs on its wheels, harder in a boost.
class JeepAnimator : public VehicleAnimator {
  FIELDS(VehicleAnimator, _vehicleBody, _shakeSpeed, _shakePower, _boostShakePowerMultiplier,
         _boostShakeSpeedMultiplier, _shadow)
  void Init() override { _restY = _vehicleBody->LocalPosition().y; }
  void StartMovingAnimation() override { Bob(_shakePower, _shakeSpeed); }
  void SwitchToBoost() override;
  void SwitchFromBoost() override { StartMovingAnimation(); }

 private:
  void Bob(float power, float seconds);
  Sequence Dance(Callback<> onComplete) override;

  Ref<Transform> _vehicleBody, _shadow;
  float _shakeSpeed = 0.2f, _shakePower = 0.05f, _boostShakePowerMultiplier = 1, _boostShakeSpeedMultiplier = 1;
  float _restY = 0;
};

// Helicopter and plane play a clip.
class AircraftAnimator : public VehicleAnimator {
  FIELDS(VehicleAnimator, _animator)
  void Init() override { _animator->SetEnabled(false); }
  void StartMovingAnimation() override { _animator->SetEnabled(true); }

 private:
  Ref<Animator> _animator;
};

class SeaShipsAnimator : public VehicleAnimator {
  FIELDS(VehicleAnimator, _body, _steer, _steerRotationRate, _shakePower, _shakeTime, _rotatePower, _rotateSpeed)
  void StartMovingAnimation() override;
  void PerformFlip(Callback<> onComplete) override;

 private:
  Ref<Transform> _body, _steer;
  float _steerRotationRate = 0.3f, _shakePower = 0.05f, _shakeTime = 0.5f, _rotatePower = 8, _rotateSpeed = 2;
};

class SubmarineAnimator : public VehicleAnimator {
  FIELDS(VehicleAnimator, _body, _yOffset, _moveDuration, _scaleValue, _scalingSpeed)
  void Init() override;
  void StartMovingAnimation() override;
  void PerformFlip(Callback<> onComplete) override;

 private:
  Ref<Transform> _body;
  float _yOffset = 0.5f, _moveDuration = 1, _scaleValue = 0.05f, _scalingSpeed = 0.5f;
  float _restY = 0;  // within the vehicle, so that the body goes along when it hops
  Vec3 _restScale;
};

}  // namespace lumo::BalloonAdventure
