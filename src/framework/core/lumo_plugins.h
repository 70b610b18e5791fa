#pragma once

#include "engine/engine.h"

namespace lumo {

// The maker's own services on the device: web pages over the app, texts shared with the sister edition, the review
// dialog.
class LumoPlugins : public Component {
 public:
  static void OpenURL(const std::string& url) { _IsBrowserOpen = DeviceServices::OpenUrl(url); }
  static void CloseBrowser() { _IsBrowserOpen = false; }
  // A page takes the screen from the app: when the app pauses it is seen, when the app is back it was closed.
  static inline Event<> BrowserLoadedEvent, BrowserCloseEvent;

  static void RequestInAppReview() { DeviceServices::RequestReview(); }
  static bool IsAppInstalled(const std::string& packageName) { return DeviceServices::IsAppInstalled(packageName); }

  static void WriteSharedString(const std::string& key, const std::string& value) {
    DeviceServices::WriteShared(key, value);
  }
  static std::string ReadSharedString(const std::string& key, const std::string& defaultValue) {
    return ReadSharedString(Device::AppId(), key, defaultValue);
  }
  static std::string ReadSharedString(const std::string& packageName, const std::string& key,
                                      const std::string& defaultValue) {
    return DeviceServices::ReadShared(packageName, key, defaultValue);
  }

  void OnAppPause(bool paused) override;

 private:
  static inline bool _IsBrowserOpen = false;
};

}  // namespace lumo
