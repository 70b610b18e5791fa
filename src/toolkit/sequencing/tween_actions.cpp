/*
 * Builds the tweens behind the timed steps and sets their end values. Most steps only supply
 * DoTween and leave the playing to AnimationTween; the endless swing and turn override ActionPlay,
 * because a looping tween has no end to report.
 */
#include "toolkit/sequencing/tween_actions.h"

namespace lumo {

REGISTER_TYPE(Anim_MoveTo)
REGISTER_TYPE(Anim_Jump)
REGISTER_TYPE(Anim_Blast)
REGISTER_TYPE(Anim_Blast_New)
REGISTER_TYPE(Anim_Swing)
REGISTER_TYPE(Anim_Rotate)
REGISTER_TYPE(Anim_Scale)
REGISTER_TYPE(Anim_Shake)
REGISTER_TYPE(Anim_SRFade)
REGISTER_TYPE(Anim_SRColor)
REGISTER_TYPE(Anim_TextColor)

Tween AnimationMove::MoveTween(Vec3 to) const {
  return _space == Space::Self ? Tween::MoveLocal(_objectTR, to, _animDuration)
                               : Tween::Move(_objectTR, to, _animDuration);
}

Tween AnimationMove::JumpTween(Vec3 to, float power, int jumps) const {
  JumpOptions options{.power = power, .jumps = jumps, .duration = _animDuration};
  return _space == Space::Self ? Tween::JumpLocal(_objectTR, to, options) : Tween::Jump(_objectTR, to, options);
}

void Anim_Blast::Initialize() {
  AnimationMove::Initialize();
  // Only the direction to the centre counts, not the distance. With the object at (2, 0), the
  // centre at (0, 0) and a radius of 3, the end moves by (3, 0).
  _endPoint -= (GetPoint(_blastCenterPointTR, _space) - Point()).Normalized() * _jumpRadius;
}

void Anim_Blast_New::Initialize() {
  AnimationMove::Initialize();
  Vec3 towardsCenter = (GetPoint(_blastCenterPointTR, _space) - Point()).Normalized();
  // Moves the end object itself, so anything else that uses it sees the shift.
  _endPoint->SetPosition(_endPoint->Position() - towardsCenter * _jumpRadius);
}

void Anim_Swing::ActionPlay() {
  DOKillAnim();
  // Without animation there is nothing to swing, and the object just rests at its initial point.
  if (!AnimOn()) return SetEnd();
  if (_resetOnPlay) SetStart();
  _tween = DoTween().SetEase(_easeType).SetLoops(-1, LoopType::Yoyo).SetId(Ref<Object>(this));
}

void Anim_Swing::ActionStop() {
  DOKillAnim();
  // The endless tween never finishes, so the state is set by hand.
  _actionState = ActionState::DONE;
}

void Anim_Rotate::ActionPlay() {
  if (!_rotateEndlessly || !AnimOn()) return AnimationTween::ActionPlay();
  // Linear, so that one turn runs into the next without slowing down.
  Tween::Rotate(_objectTR, _toRotateValue, _animDuration, TurnMode::FullTurn).SetEase(Ease::Linear).SetLoops(-1);
}

void Anim_Rotate::SetEnd() {
  // Has to match where DoTween arrives: from 30 degrees with a value of 90, relative gives 120 and
  // absolute gives 90.
  _objectTR->SetLocalAngles(_useRelativeRotation ? _initialRotation + _toRotateValue : _toRotateValue);
}

Tween Anim_Rotate::DoTween() {
  return Tween::RotateLocal(_objectTR, _toRotateValue, _animDuration,
                            _useRelativeRotation ? TurnMode::Add : TurnMode::FullTurn);
}

Tween Anim_Shake::DoTween() {
  return Tween::ShakeRotation(_objectTR, {.duration = _animDuration,
                                          .strength = _strength,
                                          .vibrato = _vibration,
                                          .randomness = _randomness,
                                          .fadeOut = _fadeOut});
}

}  // namespace lumo
