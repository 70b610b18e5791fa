#pragma once

#include "engine/device/shared_texts.h"
#include "engine/engine.h"

namespace lumo {

// The maker's own services on the device: web pages over the app, texts shared with the sister edition, the review
// dialog.
class LumoPlugins : public Component {
 public:
  static void OpenURL(const std::string& url);
  static void CloseBrowser() { _IsBrowserOpen = false; }
  // A page takes the screen from the app: it is seen when the app pauses or loses the focus, and closed when the app is
  // back.
  static inline PerRun<Event<>> BrowserLoadedEvent, BrowserCloseEvent;

  static void RequestInAppReview();
  static bool IsAppInstalled(const std::string& packageName) { return DeviceServices::IsAppInstalled(packageName); }

  // Under the bundle id of the running edition.
  static void WriteSharedString(const std::string& key, const std::string& value);
  static std::string ReadSharedString(const std::string& key, const std::string& defaultValue);
  static std::string ReadSharedString(const std::string& packageName, const std::string& key,
                                      const std::string& defaultValue) {
    return SharedTexts::Read(packageName, key, defaultValue);
  }

  void OnAppPause(bool paused) override { TrackBrowser(paused); }
  void OnAppFocus(bool focused) override { TrackBrowser(!focused); }

 private:
  static void TrackBrowser(bool isAppAway);
  static inline PerRun<bool> _IsBrowserOpen = false, _IsBrowserSeen = false;
};

}  // namespace lumo
