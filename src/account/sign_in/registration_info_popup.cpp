#include "account/sign_in/registration_info_popup.h"

#include "framework/core/analytics/analytics_manager.h"
#include "framework/ui/audio/manager_sounds.h"

namespace lumo {

REGISTER_TYPE(RegistrationInfoPanel)
REGISTER_TYPE(RegistrationInfoPopup)

void RegistrationInfoPopup::Activate(RegistrationInfoType type, bool animate, const std::string& sender, Callback<> ok,
                                     Callback<> cancel, Callback<> close) {
  PopupManager::GetPopup<RegistrationInfoPopup>([=](Ref<RegistrationInfoPopup> popup) {
    popup->_Sender = sender;
    popup->OkButtonClickEvent = ok;
    popup->CancelButtonClickEvent = cancel;
    popup->CloseButtonClickEvent = close;
    popup->OpenInfoPanel(type);
    popup->Show(animate);
  });
}

void RegistrationInfoPopup::HidePopup(bool animate) {
  if (auto* made = PopupManager::TryGetActivePopup(typeid(RegistrationInfoPopup))) made->PopupInstance->Hide(animate);
}

void RegistrationInfoPopup::OpenInfoPanel(RegistrationInfoType type) {
  for (auto& panel : _registrationInfoPanels) {
    panel->SetActive(panel->PanelType() == type);
    if (panel->PanelType() == type) _activePanel = panel;
  }
  TR_Content = _activePanel->transform;
  AnalyticsManager::LogEvent(_activePanel->PanelName() + "_show", "bid", _Sender);
}

void RegistrationInfoPopup::Hide(bool) {
  AnalyticsManager::LogEvent(_activePanel->PanelName() + "_close", "bid", _Sender);
  PopUpBase::Hide(false);
}

void RegistrationInfoPopup::OnOkButtonClick() {
  ManagerSounds::PlayEffect("fx_page16");
  OkButtonClickEvent();
}

void RegistrationInfoPopup::CloseAfter(const Callback<>& action) {
  action();
  Hide(true);
  ManagerSounds::PlayEffect("fx_page17");
}

}  // namespace lumo
