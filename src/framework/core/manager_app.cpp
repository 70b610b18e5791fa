/*
 * Looks up the run's configuration, keeps the device awake and reports how long the user was away
 * after the rate pop-up.
 */
#include "framework/core/manager_app.h"

#include "framework/core/analytics/analytics_manager.h"
#include "framework/core/time_utils.h"

namespace lumo {

REGISTER_TYPE(ManagerApp)

Ref<ApplicationConfig> ManagerApp::GetConfig() {
  if (_managerAppConfig) return _managerAppConfig;
  Ref<ApplicationConfigProvider> provider = ApplicationConfigProvider::DefaultInstance();
  // A null result is not kept for good: the next call looks again.
  return _managerAppConfig = provider ? provider->CurrentConfig() : nullptr;
}

void ManagerApp::OnInstanceAwake() {
  _dontDestroyOnLoad = false;
  Device::KeepAwake(true);
}

void ManagerApp::OnAppPause(bool paused) {
  constexpr int64_t shortVisit = 7;
  if (paused) return;
  int64_t away = TimeUtils::UnixTimeInSeconds() - GoOutTimeSnap;
  // More than seven seconds count: 7 reports nothing, 8 does.
  if (GoOutTimeSnap > 0 && away > shortVisit) SharedAnalyticsManager::RateReturnEvent("come_back", away);
  // Cleared after a short visit too, so the focus and pause callbacks of one return report it
  // once.
  GoOutTimeSnap = 0;
}

}  // namespace lumo
