#include <fcntl.h>
#include <gio/gio.h>
#include <sys/file.h>
#include <unistd.h>

#include <algorithm>
#include <cmath>
#include <filesystem>
#include <optional>

#include "engine/device/notifications.h"
#include "engine/device/program.h"
#include "engine/storage/disk.h"
#include "engine/storage/files.h"
#include "engine/time/time.h"

// The short life of the program when it is called for a notification.

namespace lumo {

namespace fs = std::filesystem;
using Notification = DeviceServices::Notification;

namespace {

struct Unref {
  void operator()(GVariant* value) const { g_variant_unref(value); }
  void operator()(GMainLoop* loop) const { g_main_loop_unref(loop); }
  void operator()(void* object) const { g_object_unref(object); }
};
template <class T>
using Held = std::unique_ptr<T, Unref>;

// The user's message bus. None where there is no desktop; the library would start one.
Held<GDBusConnection> Bus() {
  const char *address = std::getenv("DBUS_SESSION_BUS_ADDRESS"), *runtime = std::getenv("XDG_RUNTIME_DIR");
  if (!(address && *address) && !(runtime && fs::exists(fs::path(runtime) / "bus"))) return nullptr;
  Held<GDBusConnection> bus(g_bus_get_sync(G_BUS_TYPE_SESSION, nullptr, nullptr));
  if (bus) g_dbus_connection_set_exit_on_close(bus.get(), false);
  return bus;
}

struct Service {
  const char *name, *path, *interface;
};
constexpr Service kBus{"org.freedesktop.DBus", "/org/freedesktop/DBus", "org.freedesktop.DBus"};
constexpr Service kDesktop{"org.freedesktop.Notifications", "/org/freedesktop/Notifications",
                           "org.freedesktop.Notifications"};
constexpr Service kTimers{"org.freedesktop.systemd1", "/org/freedesktop/systemd1", "org.freedesktop.systemd1.Manager"};

// None when nobody answers.
Held<GVariant> Call(GDBusConnection* bus, const Service& service, const char* method, GVariant* arguments) {
  return Held<GVariant>(g_dbus_connection_call_sync(bus, service.name, service.path, service.interface, method,
                                                    arguments, nullptr, G_DBUS_CALL_FLAGS_NONE, -1, nullptr, nullptr));
}

bool HasUserTimers(GDBusConnection* bus) {
  Held<GVariant> answer = Call(bus, kBus, "NameHasOwner", g_variant_new("(s)", kTimers.name));
  gboolean hasOwner = false;
  if (answer) g_variant_get(answer.get(), "(b)", &hasOwner);
  return hasOwner;
}

// ---- what is due

// The newest that came since the last look: after a holiday, one is enough. The app and a timer may call at once, and
// only the first of them finds it.
std::optional<Notification> TakeDue(const std::vector<Notification>& scheduled) {
  constexpr char lastLook[] = "device/last_reminder";
  const int folder = open((Files::DataFolder() + "/device").c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC);
  flock(folder, LOCK_EX);
  const double since = std::max(Files::ModifiedAt(lastLook), Files::ModifiedAt("device/notifications.json"));
  std::optional<Notification> due;
  double latest = since;
  for (auto& notification : scheduled) {
    double late = Time::Unix() - notification.at;
    if (late < 0) continue;
    double at = notification.at + (notification.repeat > 0 ? late - std::fmod(late, notification.repeat) : 0);
    if (at > latest) latest = at, due = notification;
  }
  Files::Write(lastLook, "");
  close(folder);
  return due;
}

// ---- when to be called again

std::string InQuotes(std::string word) {
  for (size_t at = 0; (at = word.find_first_of("\"\\%", at)) != word.npos; at += 2)
    word.insert(at, 1, word[at] == '%' ? '%' : '\\');
  return '"' + word + '"';
}

// Some turns of those that repeat, in case one of the calls is missed.
std::string Calendar(const std::vector<Notification>& scheduled) {
  constexpr int turns = 5;
  std::string lines;
  for (auto& notification : scheduled) {
    int64_t at = static_cast<int64_t>(std::ceil(notification.at)), step = static_cast<int64_t>(notification.repeat);
    auto now = static_cast<int64_t>(Time::Unix());
    if (at <= now && step > 0) at += ((now - at) / step + 1) * step;
    for (int turn = 0; turn < (step > 0 ? turns : 1) && at > now; ++turn, at += step) {
      char line[64];
      time_t time = at;
      std::strftime(line, sizeof line, "OnCalendar=%Y-%m-%d %H:%M:%S UTC\n", std::gmtime(&time));
      lines += line;
    }
  }
  return lines;
}

fs::path UnitFolder() {
  const char *config = std::getenv("XDG_CONFIG_HOME"), *home = std::getenv("HOME");
  if (config && *config) return fs::path(config) / "systemd/user";
  return home && *home ? fs::path(home) / ".config/systemd/user" : fs::path();
}

void PlanCalls(GDBusConnection* bus, const std::string& appId, const std::vector<std::string>& app,
               const std::vector<Notification>& scheduled) {
  const fs::path folder = UnitFolder();
  if (folder.empty() || !HasUserTimers(bus)) return;
  const std::string timer = appId + ".timer", calendar = Calendar(scheduled);
  const char* units[] = {timer.c_str(), nullptr};
  if (calendar.empty()) {
    std::error_code ignored;
    if (!fs::exists(folder / timer, ignored)) return;
    Call(bus, kTimers, "StopUnit", g_variant_new("(ss)", timer.c_str(), "replace"));
    Call(bus, kTimers, "DisableUnitFiles", g_variant_new("(^asb)", units, false));
    fs::remove(folder / timer, ignored);
    fs::remove(folder / (appId + ".service"), ignored);
    Call(bus, kTimers, "Reload", nullptr);
    return;
  }
  std::string command;
  for (auto& word : app) command += InQuotes(word) + " ";
  WriteDiskFile(folder / (appId + ".service"),
                "[Unit]\nDescription=Reminders of Lumo\nConditionPathExists=" + app.at(0) +
                    "\n\n[Service]\nExecStart=" + command + kRemindOption + "\n");
  WriteDiskFile(folder / timer, "[Unit]\nDescription=Reminders of Lumo\n\n[Timer]\n" + calendar +
                                    "AccuracySec=1s\nPersistent=true\n\n[Install]\nWantedBy=timers.target\n");
  Call(bus, kTimers, "Reload", nullptr);
  Call(bus, kTimers, "EnableUnitFiles", g_variant_new("(^asbb)", units, false, true));
  Call(bus, kTimers, "RestartUnit", g_variant_new("(ss)", timer.c_str(), "replace"));
}

// ---- the notification

struct Shown {
  Held<GMainLoop> loop{g_main_loop_new(nullptr, false)};
  guint32 id = 0;
  bool isOpened = false;
};

void OnSignal(GDBusConnection*, const char*, const char*, const char*, const char* signal, GVariant* values,
              void* context) {
  auto& shown = *static_cast<Shown*>(context);
  guint32 id = 0;
  g_variant_get_child(values, 0, "u", &id);
  if (id != shown.id) return;
  if (std::string_view(signal) == "ActionInvoked") shown.isOpened = true;
  g_main_loop_quit(shown.loop.get());
}

// Until somebody opens or closes it, or the app withdraws it; true when it was opened.
bool Show(GDBusConnection* bus, const std::string& appId, const Notification& notification) {
  constexpr unsigned halfADay = 12 * 60 * 60;
  Shown shown;
  for (const char* signal : {"ActionInvoked", "NotificationClosed"})
    g_dbus_connection_signal_subscribe(bus, kDesktop.name, kDesktop.interface, signal, kDesktop.path, nullptr,
                                       G_DBUS_SIGNAL_FLAGS_NONE, OnSignal, &shown, nullptr);
  Held<GFile> withdrawn(g_file_new_for_path((Files::DataFolder() + "/" + kWithdrawnFile).c_str()));
  Held<GFileMonitor> watch(g_file_monitor_file(withdrawn.get(), G_FILE_MONITOR_NONE, nullptr, nullptr));
  if (watch) g_signal_connect_swapped(watch.get(), "changed", G_CALLBACK(g_main_loop_quit), shown.loop.get());
  std::string open = "Open";
  Files::Read(kOpenButtonFile, open);
  const char* actions[] = {"default", open.c_str(), nullptr};
  const std::string icon = Files::DataFolder() + "/device/icon.png";
  GVariantBuilder hints;
  g_variant_builder_init(&hints, G_VARIANT_TYPE("a{sv}"));
  g_variant_builder_add(&hints, "{sv}", "desktop-entry", g_variant_new_string(appId.c_str()));
  Held<GVariant> answer = Call(bus, kDesktop, "Notify",
                               g_variant_new("(susss^asa{sv}i)", "Lumo", 0, icon.c_str(), notification.title.c_str(),
                                             notification.text.c_str(), actions, &hints, -1));
  if (!answer) return false;
  g_variant_get(answer.get(), "(u)", &shown.id);
  g_timeout_add_seconds(
      halfADay, [](void* loop) { return g_main_loop_quit(static_cast<GMainLoop*>(loop)), G_SOURCE_REMOVE; },
      shown.loop.get());
  g_main_loop_run(shown.loop.get());
  Call(bus, kDesktop, "CloseNotification", g_variant_new("(u)", shown.id));
  return shown.isOpened;
}

}  // namespace

void ShowDueNotification(const std::string& appId, const std::vector<std::string>& app) {
  Held<GDBusConnection> bus = Bus();
  if (!bus) return;
  const std::vector<Notification> scheduled = ReadNotifications();
  std::optional<Notification> due = TakeDue(scheduled);
  PlanCalls(bus.get(), appId, app, scheduled);
  if (!due || !Show(bus.get(), appId, *due)) return;
  std::vector<std::string> words = app;
  words.insert(words.end(), {kOpenedOption, due->data});
  BecomeProgram(words);  // the timer's service ends, with all that it started, when this process does
}

}  // namespace lumo
