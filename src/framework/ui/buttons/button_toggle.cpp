#include "framework/ui/buttons/button_toggle.h"

namespace lumo {

REGISTER_TYPE(ButtonToggle)

void ButtonToggle::SetActiveState(bool isOn) {
  _isOn = isOn;
  InvokeEvent(_autoInvoke);
}

void ButtonToggle::Toggle() {
  _isOn = !_isOn;
  InvokeEvent(true);
}

void ButtonToggle::InvokeEvent(bool callAutoInvoke) {
  (_isOn ? onEvent : offEvent).Raise();
  if (callAutoInvoke) autoEvent(_isOn);
}

}  // namespace lumo
