#pragma once

#include "framework/ui/buttons/button_scale.h"

namespace lumo {

// From now on a tap on the button logs the event, if there is one, and opens the gate; who passes it gets the action.
void PutBehindGate(const Ref<ButtonScale>& button, std::function<void()> action, const char* event = nullptr);

// The three buttons that the first lobby of each edition has for parents.
class ParentButtons : public Component {
  FIELDS(Component, _rateButton, _shareButton, _settingsButton)

 protected:
  struct TapEvents {
    const char *rate = nullptr, *share = nullptr, *settings = nullptr;
  };
  void ConnectButtons(const TapEvents& events);
  void UpdateRateButtonState();

 private:
  Ref<ButtonScale> _rateButton, _shareButton, _settingsButton;
};

}  // namespace lumo
