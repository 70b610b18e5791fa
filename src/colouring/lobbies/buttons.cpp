#include "colouring/lobbies/buttons.h"

#include "engine/input/finger.h"
#include "framework/ui/audio/manager_sounds.h"

namespace lumo::Colouring {

REGISTER_TYPE(MultiClickButton)
REGISTER_TYPE(TimerButton)
REGISTER_TYPE(ButtonScaleLovely)
REGISTER_TYPE(PointerDownDetector)
REGISTER_TYPE(DetectorScrollFinger)

void ScalingButton::OnDisable() {
  _touchDown = false;
  ResetScale();
}

void ScalingButton::ResetScale() {
  Tween::KillTarget(transform);
  transform->SetLocalScale(_startScale);
}

Tween ScalingButton::ScaleTo(float factor, float seconds) {
  Tween::KillTarget(transform);
  return Tween::Scale(this, _startScale * factor, seconds);
}

void MultiClickButton::OnPointerDown(PointerEvent&) {
  if (!buttonEnabled) return;
  ResetScale();
  Tween::PunchScale(this, {scaleTotal, scaleTotal, scaleTotal}, {.duration = scaleTime, .vibrato = 1, .elasticity = 0});
}

void MultiClickButton::OnPointerClick(PointerEvent&) {
  if (!buttonEnabled) return;
  ManagerSounds::PlayEffect("fx_page16");
  StopRoutines();
  SetCount((_currentClickCount + 1) % maxClickCount);
  if (_currentClickCount == 0) return onClick();
  StartRoutine(StartButtonTime());
}

Routine MultiClickButton::StartButtonTime() {
  co_await RealSeconds(buttonDisableTime);
  SetCount(0);
}

void MultiClickButton::SetCount(int count) {
  _currentClickCount = count;
  const bool isLit = count > 0 && count == maxClickCount - 1;
  Image_Button_Active->SetActive(isLit);
  Image_Button_Disabled->SetActive(!isLit);
}

void TimerButton::OnPointerDown(PointerEvent&) {
  if (!buttonEnabled || std::exchange(_touchDown, true)) return;
  ResetScale();
  ScaleTo(1 + scaleTotal, scaleTime);
  _currentTime = clickTime;
  ManagerSounds::PlayEffect("fx_page16");
}

void TimerButton::OnUpdate() {
  if (_touchDown && _currentTime <= 0) {
    EndHold(scaleTime).SetEase(Ease::InOutBack);
    onClick();
  }
  if (_touchDown) _currentTime -= Time::Delta();
  Image_ButtonTimer->fillAmount = _touchDown ? Clamp01(_currentTime / clickTime) : 1;
}

void TimerButton::OnPointerUp(PointerEvent&) {
  if (_touchDown) EndHold(scaleBackTime);
}

Tween TimerButton::EndHold(float seconds) {
  _touchDown = false;
  return ScaleTo(1, seconds);
}

void ButtonScaleLovely::Bounce() {
  ResetScale();
  Tween::PunchScale(this, {0.2f, 0.2f, 0}, {.duration = 0.2f, .vibrato = 3, .elasticity = 0}).SetEase(Ease::OutBack);
}

void ButtonScaleLovely::OnPointerDown(PointerEvent&) {
  if (std::exchange(_touchDown, true)) return;
  ResetScale();
  ScaleTo(1 - scaleTotal, scaleBackTime).SetEase(clickEase);
}

void ButtonScaleLovely::OnPointerUp(PointerEvent&) {
  if (std::exchange(_touchDown, false)) ScaleTo(1, scaleTime).SetEase(bounceEase);
}

void ButtonScaleLovely::OnPointerExit(PointerEvent&) {
  if (std::exchange(_touchDown, false)) ScaleTo(1, scaleTime).SetEase(clickEase);
}

void DetectorScrollFinger::OnUpdate() {
  constexpr float kLeastSwipe = 4;
  if (Finger::Began() && canvasRect->Covers(Finger::Place())) _startPosition = Finger::Place();
  if (!_startPosition || !Finger::IsUp()) return;
  const float way = Finger::Place().x - std::exchange(_startPosition, std::nullopt)->x;
  if (way < -kLeastSwipe) swipeRight();
  if (way > kLeastSwipe) swipeLeft();
}

}  // namespace lumo::Colouring
