#pragma once

#include "engine/engine.h"

namespace lumo::Care {

// Fades a group of pictures together.
class FadeObject : public Component {
  FIELDS(Component, array, color)
  std::vector<Ref<SpriteRenderer>> array;
  Color color = Color::White;

  void SetAlpha(float alpha);
  void FadeTo(float value, float fadeTime, Callback<> callBack = {});
  void OnUpdate() override;

 private:
  float _alpha = 0, _fadeTo = 0, _speed = 0;
  Callback<> _callBack;
};

}  // namespace lumo::Care
