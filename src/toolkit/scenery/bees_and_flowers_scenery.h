#pragma once

#include "engine/engine.h"

namespace lumo {

// Sounds that several story games share.
struct GlobalSfx {
  static constexpr const char* TitleTextHide = "fx_show2";
  static constexpr const char* BearJump = "fx_rubber1";
  static constexpr const char* BearLook = "fx_cartoonblinkone";
};

// A bear that hops out of the picture and from then on peeks in from the side now and then.
class Bear_BeesAndFlowers : public Component {
  FIELDS(Component, _shadow, _visualForBounds, _jumpDuration, _jumpPower, _lookInScreenDuration, _rotationValue,
         _minTimer, _maxTimer, _finalScale, side)
  METHODS(Component, Init, Activate, LookIntoScreen, JumpFromScreen)
  int side = 0;  // from which it peeks: 1 right, -1 left, 0 another one each time

  void Init();
  void Activate();  // it is outside from the start
  void JumpFromScreen();
  void LookIntoScreen();
  Tween Jump(Vec3 endValue, float jumpPower, int numJumps, float duration);  // to that x, on the height where it stands
  void UpdateTimer() { _timer = Random::Range(_minTimer, _maxTimer); }
  bool HasJumped() const { return _hasJumped; }
  void OnUpdate() override;

 private:
  Ref<Transform> _shadow;
  Ref<Renderer> _visualForBounds;  // as far as it is wide, the bear waits outside
  float _jumpDuration = 1, _jumpPower = 3;
  float _lookInScreenDuration = 3;
  float _rotationValue = 30;  // degrees it leans in
  float _minTimer = 4, _maxTimer = 8;
  Vec3 _finalScale{0.54f, 0.54f, 0.54f};
  Vec3 _jumpPosition, _jumpPositionLeft;  // where it waits; the left one is mirrored when it is used
  float _timer = 0;
  bool _hasJumped = false;
  bool _isInScreen = true;  // nothing to count down
};

// A sun that laughs now and then.
class ItemSun_BeesAndFlowers : public Component {
  FIELDS(Component, _animator, _minTimer, _maxTimer)
  METHODS(Component, Init, Satisfy, Laugh)
  void Init();
  void GoZooming() { _animator->SetTrigger("zoom"); }
  void GoIdle() { _animator->SetTrigger("idle"); }
  void Laugh() { _animator->SetTrigger("laugh"); }
  void Satisfy() { _animator->SetTrigger("satisfy"); }
  void RunFunnyAnimation();
  void UpdateTimer() { _timer = Random::Range(_minTimer, _maxTimer); }
  void OnUpdate() override;

 private:
  Ref<Animator> _animator;
  float _minTimer = 5, _maxTimer = 10;
  float _counter = 0, _timer = 1e9f;
};

// A fire to put out.
class ItemFire : public Component {
  FIELDS(Component, colliderFire, SR, state)
  METHODS(Component, ResetContent, PutOut)
  Ref<Collider> colliderFire;
  Ref<SpriteRenderer> SR;
  int state = 0;         // 0 once it is out; the game says when it burns
  bool clicked = false;  // the game has dealt with it
  void ResetContent();
  void PutOut();
};

}  // namespace lumo
