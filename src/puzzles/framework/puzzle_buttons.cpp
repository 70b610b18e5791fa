#include "puzzles/framework/puzzle_buttons.h"

#include "framework/ui/audio/manager_sounds.h"
#include "puzzles/scene/touch_input.h"
#include "toolkit/effects/effects.h"

namespace lumo::Puzzles {

REGISTER_TYPE(SlideableButton)
REGISTER_TYPE(SlideButton)
REGISTER_TYPE(SwipeableButton)
REGISTER_TYPE(SwipeButton)

void NudgingArrow::Reset(const Ref<Transform>& arrow) {
  Tween::KillTarget(arrow);
  arrow->SetLocalPosition(Vec3());
  arrow->SetLocalScale(1);
  isAnimOn = true;
}

void NudgingArrow::Nudge(const Ref<Transform>& arrow, float speed, float maxX) {
  if (!isAnimOn) return;
  Vec3 place = arrow->LocalPosition() + Vec2{Time::Delta() * speed * _direction, 0};
  arrow->SetLocalPosition(place);
  if (place.x < 0) _direction = 1;
  if (place.x > maxX) _direction = -1;
}

void NudgingArrow::FlyOff(const Ref<Transform>& arrow, float toX, const Ref<SceneObject>& button) {
  isAnimOn = false;
  Sequence()
      .Append(Tween::Scale(arrow, 0.5f, 0.12f).SetEase(Ease::Linear))
      .Append(Tween::Scale(arrow, 1.3f, 0.12f).SetEase(Ease::Linear))
      .Append(Tween::Scale(arrow, 1, 0.1f).SetEase(Ease::Linear))
      .Join(Tween::MoveLocalX(arrow, toX, 0.1f).SetEase(Ease::OutSine))
      .SetTarget(arrow)
      .OnComplete([button] { PopAway(button, 0.1f); });
}

void SlideableButton::ResetButton() {
  _arrow.Reset(TR_SlideElement);
  PopUp(this);
}

void SlideableButton::ToNext() { _arrow.FlyOff(TR_SlideElement, 1.7f, object); }

void SlideableButton::OnPointerClick(PointerEvent&) {
  if (_arrow.isAnimOn) OnSwipe();
}

void SlideButton::ResetButton() {
  _arrow.Reset(TR_Sprite);
  SetActive(true);
  SetButtonEnabled(true);
}

void SlideButton::ToNext() {
  buttonEnabled = false;
  _arrow.FlyOff(TR_Sprite, 6, object);
}

void SlideButton::OnUpdate() {
  _arrow.Nudge(TR_Sprite, speed, maxX);
  for (const Touch& touch : Input::Touches()) {
    if (!buttonEnabled || _state != 0) return;
    if (touch.phase != TouchPhase::Began || !IsTouchColliding(touch.position)) continue;
    if (!freeOfUI && Input::IsOverUi(touch.fingerId)) continue;
    OnClicked();
    _state = 1;
  }
}

void SwipeableButton::OnFirstFrame() {
  _startPosition = RT_Swipe->Position();
  _defaultColor = Image_Swipe->color;
  _isInitialized = true;
  if (Text_Instruction) Text_Instruction->SetAlpha(0);
}

void SwipeableButton::Hide() {
  SetActive(false);
  if (!Text_Instruction) return;
  Tween::KillTarget(Text_Instruction);
  Text_Instruction->SetAlpha(0);
}

void SwipeableButton::ResetPosition() {
  if (!_isInitialized) return;
  RT_Swipe->SetPosition(_startPosition);
  _finger.LetGo();
  ShowHeld(false);
}

void SwipeableButton::ShowHeld(bool held) {
  Image_Swipe->color = Image_Body->color = held ? Color::White : _defaultColor;
  if (!Text_Instruction) return;
  Tween::KillTarget(Text_Instruction);
  Tween::Fade(Text_Instruction, held ? 1 : 0, 0.05f);
}

void SwipeableButton::OnBeginDrag(PointerEvent& event) {
  if (_finger.IsHeld()) return;
  _finger.Take(event.fingerId);
  _dragLastX = event.worldPosition.x;
}

void SwipeableButton::OnDrag(PointerEvent& event) {
  if (!_finger.IsBy(event.fingerId)) return;
  float x = RT_Swipe->Position().x + event.worldPosition.x - std::exchange(_dragLastX, event.worldPosition.x);
  RT_Swipe->SetPosition(Vec2{std::clamp(x, RT_Target->Position().x, _startPosition.x), _startPosition.y});
}

void SwipeableButton::OnEndDrag(PointerEvent& event) {
  if (!_finger.IsBy(event.fingerId)) return;
  bool isFarEnough = RT_Swipe->Position().x < Lerp(_startPosition.x, RT_Target->Position().x, 0.75f);
  ResetPosition();
  if (isFarEnough) Trigger_ButtonCLick_Exit();
}

void SwipeableButton::Trigger_ButtonCLick_Exit() {
  ManagerSounds::PlayEffect("fx_page16");
  _callBack_OnButtonSlide();
}

void SwipeButton::OnWake() {
  constexpr float nearlySquare = 0.68f;
  if (1 / Screen::Aspect() > nearlySquare) {
    transform->SetLocalScale(minScale);
    SetPosition(Camera::Main()->ViewportToWorld({0, 1}) + position);
    offset *= minScale;
  }
  _minXPos = swipeable->Position();
  _maxXPos = _minXPos + Vec2{offset, 0};
}

void SwipeButton::Reset() {
  swipeable->SetPosition(_minXPos);
  _isElementSelected = false;
  SetEnabled(true);
}

void SwipeButton::OnUpdate() {
  using Finger = CrossPlatformInputRoreDiziro;
  constexpr float nearEnough = 0.6f;
  const Vec2 finger = Finger::InputWorldPosition;
  if (Finger::InputUp) return Reset();
  if (Finger::InputClick && swipeable->Get<Collider>()->Contains(finger)) _isElementSelected = true;
  if (!Finger::InputHold || !_isElementSelected) return;
  if (finger.x < swipeable->Position().x && finger.x > _maxXPos.x) swipeable->SetPosition(Vec2{finger.x, _minXPos.y});
  if (Distance(finger, _maxXPos) > nearEnough) return;
  SetEnabled(false);
  swipeable->SetPosition(_maxXPos);
  _isElementSelected = false;
  if (!OnSwipe) return;
  ManagerSounds::PlayEffect(buttonSound);
  OnSwipe();
}

}  // namespace lumo::Puzzles
