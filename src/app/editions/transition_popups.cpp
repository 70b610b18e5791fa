#include "app/editions/transition_popups.h"

#include "account/sign_in/pop_up_registration.h"
#include "framework/core/analytics/analytics_manager.h"
#include "framework/core/lumo_plugins.h"
#include "framework/core/support_report.h"
#include "framework/ui/audio/manager_sounds.h"
#include "framework/ui/popups/parental_controller.h"

namespace lumo {

REGISTER_TYPE(KW1ToPWData)
REGISTER_TYPE(PWToKW1TransitionPopup)
REGISTER_TYPE(KW1ToPWPopupPanel)
REGISTER_TYPE(KW1ToPWPopup)

void PWToKW1TransitionPopup::Init() {
  if (Instance && Instance.Get() != this) return Destroy(Ref<SceneObject>(object));
  Instance = this;
  LumoPlugins::WriteSharedString(_applicationConfig->OpenToTargetAppKey(), "False");
  PopUpBase::Init();
  _toNewAppButton->onClick.Set(this, &PWToKW1TransitionPopup::OnToNewAppButtonClick);
  _closeButton->onClick.Set(this, [this] { Leave("pw_to_kw1_close", true); });
  _dontShowAgainButton->onClick.Set(this, &PWToKW1TransitionPopup::OnDontShowAgainButtonClick);
}

void PWToKW1TransitionPopup::Activate(bool isAutoOpen) {
  if (!Instance) return Log::Error("PWToKW1TransitionPopup is null");
  Instance->_useParental = isAutoOpen;
  Instance->Show(true);
}

void PWToKW1TransitionPopup::Show(bool anim) {
  PopUpBase::Show(anim);
  _isToNewAppButtonClicked = false;
  _lastShowTime = Time::Real();
  AnalyticsManager::LogEvent("pw_to_kw1_show");
  ManagerSounds::PlayEffect("fx_page16");
}

void PWToKW1TransitionPopup::Hide(bool anim) {
  PopUpBase::Hide(anim);
  ManagerSounds::PlayEffect("fx_page17");
}

void PWToKW1TransitionPopup::OnToNewAppButtonClick() {
  auto open = [this] {
    if (std::exchange(_isToNewAppButtonClicked, true)) return;
    ManagerSounds::PlayEffect("fx_page16");
    OpenTargetApplication();
    Leave("to_new_app_click", false);
  };
  _useParental ? ParentalController::Activate(_toNewAppButton->position(), {this, open}) : open();
}

void PWToKW1TransitionPopup::OnDontShowAgainButtonClick() {
  _CanShowPopup.SetValue(false);
  Leave("pw_to_kw1_close_forever", true);
}

void PWToKW1TransitionPopup::OpenTargetApplication() {
  LumoPlugins::WriteSharedString(_applicationConfig->OpenToTargetAppKey(), "True");
  DeviceServices::OpenUrl(_targetConfig->GetStoreUrl());
}

void PWToKW1TransitionPopup::Leave(const char* event, bool anim) {
  AnalyticsManager::LogEvent(event, "time_since_last_show", Time::Real() - _lastShowTime);
  Hide(anim);
  OnPopupHide.Raise();
}

void KW1ToPWPopup::Init() {
  if (Instance && Instance.Get() != this) return Destroy(Ref<SceneObject>(object));
  Instance = this;
  if (!IsInitialized()) PopUpBase::Init();
}

void KW1ToPWPopup::Activate(const Ref<KW1ToPWData>& data, bool isAutoOpen) {
  if (!Instance) return Log::Error("KW1ToPWPopup is null");
  Instance->_useParental = isAutoOpen && data && data->UseParental();
  Instance->_kw1ToPW = data;
  Instance->Show(true);
}

void KW1ToPWPopup::Show(bool anim) {
  if (!_kw1ToPW) {
    Log::Error("KW1ToPWData is null, please set it before showing the popup");
    return Hide(false);
  }
  UpdatePopupView();
  PopUpBase::Show(anim);
}

void KW1ToPWPopup::Hide(bool anim) {
  PopUpBase::Hide(anim);
  OnPopupCloseEvent.Raise();
}

void KW1ToPWPopup::UpdatePopupView() {
  ManagerSounds::PlayEffect("fx_page15");
  auto& panels = _kW1ToPWPopupPanelList;
  auto found = std::ranges::find(panels, _kw1ToPW->PopupID(), [](auto& panel) { return panel->popupID(); });
  Ref<KW1ToPWPopupPanel> active = found == panels.end() ? panels.back() : *found;
  for (auto& panel : panels) panel->SetActive(panel == active);
  RegisterButtons(*active);
  AnalyticsManager::LogEvent(_kw1ToPW->PopupAnalyticsID() + "_show");
}

void KW1ToPWPopup::RegisterButtons(const KW1ToPWPopupPanel& panel) {
  if (panel._exitButton) panel._exitButton->onClick.Set(this, [this] { CallAction("close", "fx_page17"); });
  RegisterCallback(panel._continueToAppButton, [this] { CallAction("okay"); });
  RegisterCallback(panel._openAndSignUpButton, [this] { OpenTargetApp("open_and_sign_up"); });
  RegisterCallback(panel._openLumoSproutsButton, [this] { OpenTargetApp("open_pw"); });
  RegisterCallback(panel._contactSupportButton, [this] {
    MailReportSystem::SendReport();
    CallAction("contact_support");
  });
  RegisterCallback(panel._continueSignIn, [this] {
    CallAction("to_sign_in");
    PopUp_Registration::Activate(true, false, "kw1_to_pw");
  });
  // Without the account server these two would lead nowhere.
  for (auto& button : {panel._openAndSignUpButton, panel._continueSignIn})
    if (button) button->SetActive(_configData->isRegistrationEnabled());
  if (panel._contactSupportButton) panel._contactSupportButton->SetActive(MailReportSystem::HasAddress());
}

void KW1ToPWPopup::RegisterCallback(const Ref<ButtonScale>& button, std::function<void()> action) {
  if (!button) return;
  button->onClick.Set(this, [this, button, action] {
    _useParental ? ParentalController::Activate(button->position(), {this, action}) : action();
  });
}

void KW1ToPWPopup::CallAction(const char* action, const char* sound) {
  AnalyticsManager::LogEvent(_kw1ToPW->PopupAnalyticsID() + "_" + action);
  ManagerSounds::PlayEffect(sound);
  Hide(true);
}

void KW1ToPWPopup::OpenTargetApp(const char* action) {
  DeviceServices::OpenUrl(_targetApp->GetInitDeepLinkUrl("kw1"));
  CallAction(action);
}

}  // namespace lumo
