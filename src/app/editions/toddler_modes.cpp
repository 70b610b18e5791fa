#include "app/editions/toddler_modes.h"

#include "account/promotion/geo_promotion_popup.h"
#include "account/sign_in/manager_registration.h"
#include "app/startup/app_controller.h"
#include "framework/core/analytics/analytics_manager.h"
#include "framework/core/lumo_plugins.h"
#include "framework/core/remote/remote_config_manager.h"
#include "framework/ui/popups/loader.h"

namespace lumo {

REGISTER_TYPE(AppPWDefaultMode)
REGISTER_TYPE(AppGeorgianMode)

void AppPWDefaultMode::Initialize() {
  ManagerRegistration::SignInStatusChangeEvent.Add(this, &AppPWDefaultMode::WriteSignInInformation);
}

void AppPWDefaultMode::WriteSignInInformation() {
  bool isSignedIn = _gameUserDataSO->isUserSignedIn();
  LumoPlugins::WriteSharedString(_pwConfig->UserTokenKey(), isSignedIn ? _gameUserDataSO->rawToken() : "");
  LumoPlugins::WriteSharedString(_pwConfig->UserEmailKey(), isSignedIn ? _gameUserDataSO->userEmail() : "");
  LumoPlugins::WriteSharedString(_pwConfig->DeviceIDKey(), isSignedIn ? _initData->deviceId : "");
  LumoPlugins::WriteSharedString(_pwConfig->UserSignInStatusKey(), isSignedIn ? "True" : "False");
}

void AppPWDefaultMode::Activate() {
  Loader::Hide();
  AnalyticsManager::SetProperty("app", "PW");
  _pwToKW1TransitionPopup->Init();
  WriteSignInInformation();
  bool hasStore = !_pwConfig->GetStoreUrl().empty();
  if (!hasStore || !PWToKW1TransitionPopup::CanShowPWToKW1TransitionPOpup()) return OnPopupHideEvent();
  PWToKW1TransitionPopup::OnPopupHide.Add(this, &AppPWDefaultMode::OnPopupHideEvent);
  PWToKW1TransitionPopup::Activate(true);
}

void AppPWDefaultMode::OnPopupHideEvent() {
  PWToKW1TransitionPopup::OnPopupHide.Remove(this, &AppPWDefaultMode::OnPopupHideEvent);
  appController()->CanShowNewGamePopups = true;
  appController()->ShowOtherPopups(false);
}

bool AppGeorgianMode::IsSwitchedOn() {
  bool isOn = false;
  return RemoteConfigManager::TryGetBool("georgian_mode", isOn) && isOn;
}

void AppGeorgianMode::Initialize() { StartRoutine(WaitForRemoteSwitch()); }

Routine AppGeorgianMode::WaitForRemoteSwitch() {
  co_await Until([] { return RemoteConfigManager::IsLoadFinished(); });
  if (IsSwitchedOn()) SetGeorgianModeLanguage();
}

// Once only: a language that the parent chooses later stays.
void AppGeorgianMode::SetGeorgianModeLanguage() {
  if (_isGeoLangAssigned) return;
  LocalizationManager::SetActiveLanguage(LocalizationManager::Georgian());
  _isGeoLangAssigned.SetValue(true);
}

void AppGeorgianMode::Activate() {
  Loader::Hide();
  AnalyticsManager::SetProperty("app", "PW");
  ShowGeorgianPopUp({this, [this] { appController()->ShowOtherPopups(true); }});
}

void AppGeorgianMode::ShowGeorgianPopUp(Callback<> onPopUpCloseEvent) {
  constexpr int startsBetween = 4;
  _geoModCounter.SetValue(_geoModCounter + 1);
  if (_isGeoModPopUpShown) {
    if (_geoModCounter <= startsBetween) return onPopUpCloseEvent();
    _geoModCounter.SetValue(0);
  }
  _isGeoModPopUpShown.SetValue(true);
  GeoPromotionPopup::GeoPromotionEndsEvent = std::move(onPopUpCloseEvent);
  GeoPromotionPopup::Activate(true, true);
}

void AppGeorgianMode::OpenGeorgianPopUp() {
  if (IsSwitchedOn()) GeoPromotionPopup::Activate(true, true);
}

}  // namespace lumo
