#include "framework/ui/buttons/button_physics.h"

namespace lumo {

REGISTER_TYPE(ButtonPhysics)
REGISTER_TYPE(ButtonPhysicsUI)

void ButtonPhysics::OnWake() {
  if (!_buttonCollider2D) _buttonCollider2D = Get<Collider>();
  if (!TR_Content) TR_Content = transform;
  _scale = TR_Content->LocalScale();
}

void ButtonPhysics::SetButtonEnabled(bool enabled) {
  _state = 0;
  buttonEnabled = enabled;
  if (_buttonCollider2D) _buttonCollider2D->SetEnabled(enabled);
}

bool ButtonPhysics::IsTouchColliding(Vec2 screen) {
  Ref<Camera> camera = Camera::Main();
  if (!camera) return false;
  _wp = camera->ScreenToWorld(screen);
  if (!_buttonCollider2D) _buttonCollider2D = Get<Collider>();
  return _buttonCollider2D && _buttonCollider2D->Contains(_wp);
}

void ButtonPhysics::OnClicked() {
  _state = 0;
  onClick.Raise();
}

void ButtonPhysics::ScaleContent(float factor) {
  if (doScale) Tween::Scale(TR_Content, _scale * factor, 0.1f);
}

void ButtonPhysics::OnUpdate() {
  if (!buttonEnabled) return;
  for (const Touch& touch : Input::Touches()) {
    if (_state == 1 && _touch.IsHeldFast()) break;
    if (touch.phase != TouchPhase::Began || (!freeOfUI && Input::IsOverUi(touch.fingerId))) continue;
    if (IsTouchColliding(touch.position)) return Press(touch);
  }
  if (_state == 1) Follow(_touch.Follow());
}

void ButtonPhysics::Press(const Touch& touch) {
  _touch.Take(touch.fingerId);
  _pointerDownPosition = touch.position;
  _state = 1;
  ScaleContent(1.1f);
}

void ButtonPhysics::Follow(const Touch& finger) {
  if (!IsOver(finger)) return;
  _state = 0;
  if (doScale) Tween::KillTarget(TR_Content);
  ScaleContent(1);
  bool clicks = finger.phase == TouchPhase::Ended && (freeOfUI || !Input::IsOverUi(finger.fingerId));
  if (clicks && IsTouchColliding(finger.position)) OnClicked();
}

void ButtonPhysicsUI::OnWake() {
  ButtonPhysics::OnWake();
  freeOfUI = doScale = true;
}

void ButtonPhysicsUI::SetButtonEnabled(bool enabled) {
  _state = 0;
  buttonEnabled = enabled;
}

bool ButtonPhysicsUI::IsTouchColliding(Vec2 screen) {
  Ref<Camera> camera = Camera::Main();
  return camera && _buttonCollider2D && Query::At(camera->ScreenToWorld(screen)) == _buttonCollider2D;
}

}  // namespace lumo
