#include "minigames/care/fade_object.h"

namespace lumo::Care {

REGISTER_TYPE(FadeObject)

void FadeObject::SetAlpha(float alpha) {
  _alpha = alpha;
  for (auto& picture : array) picture->color = color.WithAlpha(alpha);
}

void FadeObject::FadeTo(float value, float fadeTime, Callback<> callBack) {
  _callBack = std::move(callBack);
  _fadeTo = value;
  if (fadeTime <= 0) return SetAlpha(value);
  _speed = (value - _alpha) / fadeTime;
}

void FadeObject::OnUpdate() {
  constexpr float closeEnough = 0.1f;
  if (_alpha == _fadeTo) return;
  float next = _alpha + _speed * Time::Delta();
  bool isPast = (_fadeTo - next) * _speed <= 0;
  if (!isPast && std::abs(_fadeTo - next) > closeEnough) return SetAlpha(next);
  SetAlpha(_fadeTo);
  std::exchange(_callBack, nullptr)();
}

}  // namespace lumo::Care
