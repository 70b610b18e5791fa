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
    if (!freeOfUI && Input::IsOverUi(touch.fingerId)) continue;
    if (HandleTouch(touch)) return;
  }
}

bool ButtonPhysics::HandleTouch(const Touch& touch) {
  if (_state == 0) {
    if (touch.phase != TouchPhase::Began || !IsTouchColliding(touch.position)) return false;
    _touch = touch;
    _pointerDownPosition = touch.position;
    _state = 1;
    ScaleContent(1.1f);
    return true;
  }
  bool isCancelled = touch.phase == TouchPhase::Cancelled;
  if (touch.fingerId != _touch.fingerId || (touch.phase != TouchPhase::Ended && !isCancelled)) return false;
  _state = 0;
  if (doScale) Tween::KillTarget(TR_Content);
  ScaleContent(1);
  if (isCancelled || !IsTouchColliding(touch.position)) return false;
  OnClicked();
  return true;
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
