#pragma once

#include "framework/ui/buttons/button_scale.h"

namespace lumo::Tales {

// Beside a ButtonScale: each click draws or wipes a tick.
class ButtonScale_CheckmarkExtension : public Component {
  FIELDS(Component, _isMarked, Image_Checkmark, _animationDuration)
  void OnWake() override { object->Get<ButtonScale>()->onClick.Add(this, &ButtonScale_CheckmarkExtension::Flip); }

 private:
  void Flip();

  bool _isMarked = true;
  Ref<Image> Image_Checkmark;
  float _animationDuration = 0.2f;
};

// Beside a ButtonScale: each click sends a knob to the other end.
class ButtonScale_SwitchExtension : public Component {
  FIELDS(Component, _isOn, _animationDuration, _animationType, Image_SwitchIcon, TR_OnLocation, TR_OffLocation)
  void OnWake() override { object->Get<ButtonScale>()->onClick.Add(this, &ButtonScale_SwitchExtension::Flip); }

 private:
  void Flip();

  bool _isOn = true;
  float _animationDuration = 0.4f;
  Ease _animationType = Ease::OutBounce;
  Ref<Image> Image_SwitchIcon;
  Ref<Transform> TR_OnLocation, TR_OffLocation;
};

}  // namespace lumo::Tales
