#include "toolkit/sequencing/animation_action.h"

namespace lumo {

REGISTER_TYPE(TweenSetting)

Tween EaseSetting::ApplyModification(Tween tween) const {
  switch (_easeType) {
    case EaseType::AnimationCurve: return tween.SetEase(_curveEasing);
    case EaseType::WithOvershoot: return tween.SetEase(_tweenEasing, _overshoot);
    case EaseType::WithAmplitude: return tween.SetEase(_tweenEasing, _amplitude, _period);
    case EaseType::Default: break;
  }
  return tween.SetEase(_tweenEasing);
}

Tween LoopSetting::ApplyModification(Tween tween) const {
  return _enableLooping ? tween.SetLoops(_loopCount, _loopType) : tween;
}

Tween TweenSetting::ApplySetting(Tween tween) const {
  return _loopSetting.ApplyModification(_easeSetting.ApplyModification(tween));
}

void AnimationAction::Play(bool animOn) {
  _animOn = animOn;
  _actionState = ActionState::ACTION;
  _actionStartEvent(this);
  ActionPlay();
  if (!AnimOn()) Done();
}

void AnimationAction::Done() {
  if (_actionState != ActionState::ACTION) return;  // stopped meanwhile, or ended by itself
  _actionState = ActionState::DONE;
  ActionStop();
  _actionEndEvent(this);
}

void AnimationAction::Stop() {
  _actionState = ActionState::STOPPED;
  ActionStop();
}

void AnimationAction::Revert() {
  _actionStartEvent = _actionEndEvent = nullptr;
  ActionRevert();
  _actionState = ActionState::DONE;
  ActionStop();
}

void AnimationAction::CheckAction(bool animOn, float timeLineValue) {
  bool waits = _actionState == ActionState::IDLE || _actionState == ActionState::STOPPED;
  if (waits && timeLineValue >= _animStartTime) Play(animOn);
}

void AnimationAction::SetAnimStartTime(float startTime, ActionEvent actionStartEvent, ActionEvent actionEndEvent) {
  _animStartTime = startTime;
  _actionStartEvent = std::move(actionStartEvent);
  _actionEndEvent = std::move(actionEndEvent);
}

Vec3 AnimationAction::GetPoint(const Ref<Transform>& transform, Space space) {
  return space == Space::Self ? transform->LocalPosition() : transform->Position();
}

void AnimationAction::SetPoint(const Ref<Transform>& transform, Vec3 point, Space space) {
  space == Space::Self ? transform->SetLocalPosition(point) : transform->SetPosition(point);
}

void AnimationTween::Initialize() {
  if (_useInitValues) ReadStart();
}

void AnimationTween::ActionPlay() {
  DOKillAnim();
  if (!AnimOn()) return SetEnd();
  if (_resetOnPlay) SetStart();
  _tween = DoTween().SetId(Ref<Object>(this)).OnComplete(this, &AnimationAction::Done);
  _tweenSetting ? _tweenSetting->ApplySetting(_tween) : _tween.SetEase(_easeType);
}

void AnimationTween::ActionRevert() {
  DOKillAnim();
  SetStart();
}

void AnimationTween::DOKillAnim() {
  _tween.Kill();
  _tween = {};
}

}  // namespace lumo
