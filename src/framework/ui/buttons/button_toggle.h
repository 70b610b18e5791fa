#pragma once

#include "engine/engine.h"

namespace lumo {

// Two states, and events that tell which holds: at its first frame too, so the scene begins as it says.
class ButtonToggle : public Component {
  FIELDS(Component, onEvent, offEvent, autoEvent, _isOn, _autoInvoke)
  METHODS(Component, Toggle, SetActiveState, SetToDefault)
  Event<> onEvent, offEvent;
  Event<bool> autoEvent;  // after a toggle always, else only with `_autoInvoke`

  void SetActiveState(bool isOn);
  void SetToDefault() { SetActiveState(_defaultValue); }
  void Toggle();
  void InvokeEvent(bool callAutoInvoke);

  void OnWake() override { _defaultValue = _isOn; }
  void OnFirstFrame() override { InvokeEvent(_autoInvoke); }

 private:
  bool _isOn = false, _defaultValue = false, _autoInvoke = true;
};

}  // namespace lumo
