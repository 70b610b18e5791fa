#pragma once

#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/callback.h"
#include "engine/core/type.h"

namespace lumo {

enum class Orientation { Portrait, PortraitUpsideDown, LandscapeLeft, LandscapeRight, Auto };
enum class Permission { Denied, Granted, NotAskedYet };

// Facts about the device and the app.
class Device {
 public:
  static std::string Model();
  static std::string Name();
  static std::string Kind();  // "Handheld" or "Desktop"
  static std::string OperatingSystem();
  static std::string Id();  // made once an installation
  static int MemoryMegabytes();
  static int GraphicsMemoryMegabytes();
  static std::string LanguageCode();  // "en", "ka"; LUMO_LANGUAGE overrides it
  static std::string AppId();
  static std::string AppVersion();
  static bool IsDevelopmentBuild();
  static bool IsOnline();
  static void PretendOffline(bool offline);  // for tests: a stepped run is online unless told otherwise
  static Orientation ScreenOrientation();
  static void SetScreenOrientation(Orientation orientation);
  static void KeepAwake(bool awake);
  struct NetworkInterface {
    std::string name;
    bool isUp = false;
    std::vector<std::string> gateways;
  };
  static std::vector<NetworkInterface> NetworkInterfaces();
};

// What a phone does and a desktop does not. Here each does the nearest useful thing and logs it; what it would have
// sent lies in files of the data folder's "device" folder.
class DeviceServices {
 public:
  static bool OpenUrl(std::string_view url);  // as one argument, never through a shell
  static void ShareText(std::string_view text, std::string_view subject, Callback<bool> done);
  static void ShareFile(std::string_view path, std::string_view subject, Callback<bool> done);  // it is moved
  static Permission AlbumPermission();
  static void RequestAlbumPermission(Callback<Permission> done);
  static void SaveToAlbum(std::string_view pngBytes, std::string_view album, std::string_view fileName,
                          Callback<bool, std::string> done);
  static void RequestReview();
  static bool IsAppInstalled(std::string_view appId);

  struct Notification {
    int id = 0;
    std::string title, text, channel, smallIcon, largeIcon, data;
    double at = 0;      // Unix seconds
    double repeat = 0;  // seconds; 0 once
    RECORD(id, title, text, channel, smallIcon, largeIcon, data, at, repeat)
  };
  static void CreateNotificationChannel(std::string_view id, std::string_view name, std::string_view description);
  static void Schedule(const Notification& notification);
  static void CancelNotification(int id);
  static void CancelAllNotifications();
  static std::vector<Notification> ScheduledNotifications();  // soonest first
  static bool OpenedByNotification(std::string& data);        // the one whose tap started the app
  static Event<std::string>& OnNotificationOpened();          // its data; while the app runs

  static Event<std::string>& OnLinkOpened();  // a link opened while the app runs
  static std::string LaunchLink();            // the link that started it, or empty

  // What the system or a test hands over. Before the app is made, it counts as what started it.
  static void ReceiveLink(std::string link);
  static void ReceiveNotification(std::string data);
};

}  // namespace lumo
