/*
 * Opens web pages and follows them through the app's pauses and focus changes, asks for reviews,
 * and shares texts under the running edition's bundle id. OpenURL arms the tracking; TrackBrowser
 * then raises the loaded event when the app goes away and the close event when it is back.
 */
#include "framework/core/lumo_plugins.h"

#include "framework/core/application_config.h"

namespace lumo {

REGISTER_TYPE(LumoPlugins)

static Ref<ApplicationConfig> Edition() { return ApplicationConfigProvider::DefaultInstance()->CurrentConfig(); }

void LumoPlugins::OpenURL(const std::string& url) {
  _IsBrowserSeen = false;
  _IsBrowserOpen = DeviceServices::OpenUrl(url);
}

void LumoPlugins::TrackBrowser(bool isAppAway) {
  if (!_IsBrowserOpen) return;
  if (isAppAway) {
    // A pause and a loss of focus can both report the same departure; the exchange lets only the
    // first raise the event.
    if (!std::exchange<bool>(_IsBrowserSeen, true)) BrowserLoadedEvent.Raise();
    return;
  }
  // Cleared before the event, so a second report of the return raises nothing and a listener may
  // open the next page.
  _IsBrowserOpen = false;
  BrowserCloseEvent.Raise();
}

// A desktop has no such dialog; the store's page comes nearest.
void LumoPlugins::RequestInAppReview() {
  DeviceServices::RequestReview();
  if (App::Options().headless || Device::Kind() != "Desktop") return;
  if (std::string page = Edition()->GetStoreUrl(); !page.empty()) DeviceServices::OpenUrl(page);
}

void LumoPlugins::WriteSharedString(const std::string& key, const std::string& value) {
  SharedTexts::Write(Edition()->GetBundleID(), key, value);
}

std::string LumoPlugins::ReadSharedString(const std::string& key, const std::string& defaultValue) {
  return ReadSharedString(Edition()->GetBundleID(), key, defaultValue);
}

}  // namespace lumo
