#pragma once

#include "toolkit/sequencing/tween_setting.h"

namespace lumo {

// One timed step of a clip. What it does stands in the classes of tween_actions.h and instant_actions.h.
class AnimationAction : public Component {
  FIELDS(Component, _animLocalStartTime, _animDuration)
  enum class ActionState { IDLE = 0, STOPPED = 1, ACTION = 2, DONE = 3 };
  enum class Space { World = 0, Self = 1 };  // Self: as seen from the parent
  using ActionEvent = Callback<Ref<AnimationAction>>;

  virtual void Initialize() {}  // remembers how things stand before the first play
  virtual void Reset() { _actionState = ActionState::IDLE; }
  virtual void Stop();
  virtual void ActionPlay() {}
  virtual void ActionRevert() {}
  virtual void ActionStop() {}

  void Play(bool animOn);
  void Revert();                                       // tells nobody
  void CheckAction(bool animOn, float timeLineValue);  // plays it when its time has come
  void SetAnimStartTime(float startTime, ActionEvent actionStartEvent, ActionEvent actionEndEvent);
  void Done();

  float AnimLocalStartTime() const { return _animLocalStartTime; }
  float AnimDuration() const { return _animDuration; }
  float AnimStartTime() const { return _animStartTime; }
  ActionState CurrentActionState() const { return _actionState; }
  bool AnimOn() const { return _animDuration != 0 && _animOn; }  // it takes time

  static Vec3 GetPoint(const Ref<Transform>& transform, Space space);
  static void SetPoint(const Ref<Transform>& transform, Vec3 point, Space space);

 protected:
  float _animLocalStartTime = 0, _animDuration = 0;  // seconds after the clip's delay, and how long
  ActionState _actionState = ActionState::IDLE;
  bool _animOn = false;

 private:
  float _animStartTime = 0;
  ActionEvent _actionStartEvent, _actionEndEvent;
};

// A step that takes one thing from where it is to where it should be. Derived classes say which thing, and where.
class AnimationTween : public AnimationAction {
  FIELDS(AnimationAction, _easeType, _tweenSetting, _resetOnPlay, _useInitValues)
  void Initialize() override;
  void ActionPlay() override;
  void ActionRevert() override;
  void ActionStop() override { DOKillAnim(); }
  void DOKillAnim();

 protected:
  virtual void ReadStart() = 0;  // remembers the value to begin with and to go back to
  virtual void SetStart() = 0;
  virtual void SetEnd() = 0;
  virtual Tween DoTween() = 0;  // from the present value to the end

  Ease _easeType = Ease::Linear;
  Ref<TweenSetting> _tweenSetting;  // in place of the ease
  bool _resetOnPlay = true;
  bool _useInitValues = true;  // the start value is the one found at first, not the one in the content
  Tween _tween;
};

}  // namespace lumo
