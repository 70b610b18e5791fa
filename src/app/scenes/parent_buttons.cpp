#include "app/scenes/parent_buttons.h"

#include "account/rate/rate_popup.h"
#include "account/settings/settings_pop_up.h"
#include "account/settings/share_popup.h"
#include "framework/core/analytics/analytics_manager.h"
#include "framework/core/manager_app.h"
#include "framework/core/remote/remote_config_manager.h"
#include "framework/ui/popups/parental_controller.h"
#include "framework/ui/popups/popup_manager.h"

namespace lumo {

void PutBehindGate(const Ref<ButtonScale>& button, std::function<void()> action, const char* event) {
  ButtonScale* owner = button.Get();
  button->onClick.Set(owner, [=] {
    if (event) AnalyticsManager::LogEvent(event);
    ParentalController::Activate(owner->position(), {owner, action});
  });
}

void ParentButtons::ConnectButtons(const TapEvents& events) {
  PutBehindGate(_rateButton, [] { RatePopup::Activate(ActivationType::MANUAL, "lobby"); }, events.rate);
  PutBehindGate(_shareButton, [] { SharePopup::Activate("lobby"); }, events.share);
  PutBehindGate(_settingsButton, SettingsPopUp::Activate, events.settings);
  if (ManagerApp::Config()->GetAppShareURl().empty()) _shareButton->SetActive(false);
}

void ParentButtons::UpdateRateButtonState() {
  bool isOn = false;
  RemoteConfigManager::TryGetBool("rate_popup_state", isOn);
  PopupManager::GetPopup<RatePopup>([isOn, button = _rateButton](Ref<RatePopup>) {
    if (button) button->SetActive(isOn && RatePopup::CanShowRateButton);
  });
}

}  // namespace lumo
