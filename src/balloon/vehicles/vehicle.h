#pragma once

#include "balloon/content/boost_curve.h"

// What carries the driver through a level. It drives in from the left and then keeps its place on the screen, but for
// its three tricks and for backing out of the way of a little game.

namespace lumo {
class Puppet;
}

namespace lumo::BalloonAdventure {

class VehicleAnimator;
class VehicleBoost;

class ItemChar : public Component {
  FIELDS(Component, _animator)
  enum class CharAnimName { idle, happy, wow };
  void PlayAnim(CharAnimName animName);

 private:
  Ref<Puppet> _animator;
};

// Its object also has one VehicleAnimator and one VehicleBoost.
class VehicleBase : public Component {
  FIELDS(Component, _xOffset, _sceneEnterDuration, _sceneEnterEase, _boostCurve, _endingeVolume,
         _renderersForWidthCalculation, _character, _beepSfx, _frontPoint)
  enum class VehicleAction { Boost, Flip, Dance };
  struct SfxName {
    static constexpr const char* engineSfx = "fx_car_loop1";  // runs from Init on; the owner stops it
  };

  virtual void Init(Vec3 startPos);  // leaves it hidden
  void Activate(Callback<> onComplete = {});
  void Deactivate(Callback<> onComplete = {});  // destroys it
  void PlayDriverAnimation(ItemChar::CharAnimName animName) { _character->PlayAnim(animName); }
  bool TryMakeAction(VehicleAction vehicleAction, Callback<> onComplete = {});  // false while it is busy
  void StartVehicle(Callback<> onComplete = {});
  void StopVehicle(bool anim, Callback<> onComplete = {});  // with `anim`, a trick is finished first
  virtual void UpdateFrame(float speed);                    // the way that the ride made in this frame
  void ExitScene(Callback<> onComplete = {});
  void EnterBackToScene(Callback<> onComplete = {});

  Vec3 FrontPoint() const { return _frontPoint->Position(); }
  // Braking counts: a dance begun then would hop back into the little game that follows.
  bool IsDoingAction() const { return _isDoingAction || _brake.IsActive(); }
  float SceneEnterDuration() const { return _sceneEnterDuration; }

 protected:
  virtual void SetMovingOn() { _isMoving = true; }
  virtual void SetMovingOff() { _isMoving = false; }
  virtual void OnBoostStartHandleBoostAnim() = 0;
  virtual void OnBoostEndHandleBoostAnim() = 0;

  Ref<VehicleBoost> _boost;
  bool _isMoving = false;

 private:
  float OffScreenX() const;
  Tween EnterScene(Callback<> onComplete);
  Callback<> BeginTrick(Callback<> onComplete);  // returns what ends it
  Routine PerformBoost(Callback<> onComplete);
  void MoveDuringBoost();
  Routine StopAfterAction(Callback<> onComplete);
  void DoBrake(Callback<> onComplete);
  void DoBeep();

  float _xOffset = 0;  // how far it surges at the peak of a boost
  float _sceneEnterDuration = 1;
  Ease _sceneEnterEase = kDefaultEase;
  Ref<BoostCurve> _boostCurve;
  float _endingeVolume = 1;
  std::vector<Ref<SpriteRenderer>> _renderersForWidthCalculation;
  Ref<ItemChar> _character;
  std::string _beepSfx;
  Ref<Transform> _frontPoint;

  Ref<VehicleAnimator> _customAnimator;
  Vec3 _startPos;
  float _curveTimer = 0, _curX = 0, _objectWidth = 0;
  bool _isInBoost = false, _isDoingAction = false;
  Tween _brake;
};

class Wheel : public Component {
  FIELDS(Component)
  void Init();
  void UpdateFrame(float speed);

 private:
  float r = 1;
};

// A flame shows while it boosts.
class VehicleWithWheels : public VehicleBase {
  FIELDS(VehicleBase, _arrayWheels)
  void Init(Vec3 startPos) override;
  void UpdateFrame(float speed) override;

 private:
  void OnBoostStartHandleBoostAnim() override;
  void OnBoostEndHandleBoostAnim() override;
  std::vector<Ref<Wheel>> _arrayWheels;
};

// Helicopter, plane, ship and submarine leave a trail whenever they move, and a faster one in a boost.
class VehicleWithExhaust : public VehicleBase {
  FIELDS(VehicleBase)

 private:
  void SetMovingOn() override;
  void SetMovingOff() override;
  void OnBoostStartHandleBoostAnim() override;
  void OnBoostEndHandleBoostAnim() override;
};

}  // namespace lumo::BalloonAdventure
