#include "framework/ui/buttons/button_scale.h"

namespace lumo {

REGISTER_TYPE(ButtonScale)
REGISTER_TYPE(ButtonHoverActive)
REGISTER_TYPE(ButtonSkinChanger)

void ButtonScale::Init() {
  if (!_hasStartScale) _startScale = transform->LocalScale();
  _hasStartScale = true;
  _imageInteraction = Get<Image>();
  if (_imageInteraction) _imageInteraction->touchTarget = Enabled();
  _isInitialize = true;
  _isClicked = false;
}

void ButtonScale::ScaleTo(float factor, float seconds, Ease ease) {
  Tween::KillTarget(transform);
  Tween::Scale(this, _startScale * factor, seconds).SetEase(ease);
}

void ButtonScale::OnPointerDown(PointerEvent&) {
  _isHitDown = true;
  if (!buttonEnabled || !_isInitialize || _touchDown) return;
  _isClicked = false;
  _touchDown = true;
  Bounce();
}

void ButtonScale::Bounce() {
  transform->SetLocalScale(_startScale);
  ScaleTo(1 + scaleTotal, scaleTime, scaleEaseing);
}

void ButtonScale::OnPointerExit(PointerEvent&) {
  if (!buttonEnabled || !_isInitialize || _isClicked || !_touchDown) return;
  _touchDown = false;
  ScaleTo(1, scaleBackTime, scaleBackEasing);
}

void ButtonScale::OnPointerUp(PointerEvent&) {
  if (!buttonEnabled || !_isInitialize || _isClicked || !_touchDown) return;
  _touchDown = false;
  ScaleTo(1, scaleBackTime + 0.2f, scaleBackEasing);
}

void ButtonScale::OnPointerClick(PointerEvent&) {
  if (!buttonEnabled) return;
  _isClicked = true;
  onClick.Raise();
}

bool ButtonScale::IsPointClick(Callback<> callback) {
  if (!_isInitialize || !_isHitDown) return false;
  _isHitDown = _touchDown = false;
  Tween::KillTarget(transform);
  transform->SetLocalScale(_startScale);
  Tween::PunchScale(this, Vec3{scaleTotal, scaleTotal, scaleTotal},
                    {.duration = scaleTime, .vibrato = 1, .elasticity = 0})
      .SetEase(scaleEaseing)
      .OnComplete(std::move(callback));
  return true;
}

void ButtonScale::Enable(bool bl) {
  buttonEnabled = bl;
  if (_imageInteraction) _imageInteraction->touchTarget = bl;
  _isClicked = false;
}

void ButtonScale::SetImage(const Ref<Sprite>& sprite) {
  if (_imageInteraction) _imageInteraction->sprite = sprite;
}

void ButtonScale::Reset(bool isPaused) {
  if (!isPaused) return;
  _touchDown = _isClicked = false;
  Tween::KillTarget(transform);
  transform->SetLocalScale(_startScale);
}

void ButtonScale::OnDisable() {
  if (!buttonEnabled || !_isInitialize) return;
  Tween::KillTarget(transform);
  transform->SetLocalScale(_startScale);
  _isClicked = false;
}

void ButtonHoverActive::Init() {
  if (!_isInitialize) startScale = transform->LocalScale();
  _imageInteraction = Get<Image>();
  if (_imageInteraction) _imageInteraction->touchTarget = Enabled();
  _isInitialize = true;
}

void ButtonHoverActive::OnPointerEnter(PointerEvent&) {
  if (!buttonEnabled || !_isInitialize || _touchDown) return;
  _touchDown = true;
  Tween::KillTarget(transform);
  Tween::Scale(this, startScale * (1 + scaleTotal), scaleTime).SetEase(scaleEaseing);
  onClick.Raise();
}

void ButtonHoverActive::OnPointerExit(PointerEvent&) {
  if (!buttonEnabled || !_isInitialize || !_touchDown) return;
  _touchDown = false;
  Tween::KillTarget(transform);
  Tween::Scale(this, startScale, scaleBackTime).SetEase(scaleBackEasing);
}

void ButtonHoverActive::Enable(bool bl) {
  buttonEnabled = bl;
  if (_imageInteraction) _imageInteraction->touchTarget = bl;
}

void ButtonHoverActive::OnDisable() {
  if (!buttonEnabled || !_isInitialize) return;
  Tween::KillTarget(transform);
  transform->SetLocalScale(startScale);
}

void ButtonSkinChanger::SetActiveState(bool value) {
  if (_buttonImage) {
    _buttonImage->sprite = value ? _defaultSprite : _disabledSprite;
  } else {
    Log::Warning("ButtonSkinChanger: Button image is null!");
  }
  if (_buttonText) {
    _buttonText->material = value ? _defaultTextMaterial : _disabledTextMaterial;
  } else {
    Log::Warning("ButtonSkinChanger: Button text is null!");
  }
}

}  // namespace lumo
