#include <gio/gio.h>
#include <gmock/gmock.h>

#include <mutex>
#include <optional>

#include "engine/device/desktop_entry.h"
#include "engine/device/program.h"
#include "engine/storage/files.h"
#include "started_app.h"

// The app among the other programs of a parent's desktop. All files of the user lie in the test's folder.

namespace lumo {

using testing::Contains;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::StartsWith;

// A message bus with stand-ins for the desktop's notifications and the user's timers. They answer whatever they are
// asked.
class Desktop {
 public:
  explicit Desktop(const TestFolder& folder) : address_("unix:path=" + (folder.path / "bus").string()) {
    daemon_ = fork();
    // The child turns into the bus daemon. _exit is reached only when execlp fails, and it keeps
    // the child from running on through the tests as a second copy.
    if (daemon_ == 0)
      _exit(execlp("dbus-daemon", "dbus-daemon", "--session", "--nofork", "--nopidfile",
                   ("--address=" + address_).c_str(), nullptr));
    // The socket file appears once the daemon listens; connecting earlier would fail.
    StartedApp::WaitUntil([&] { return std::filesystem::exists(folder.path / "bus"); });
    // Both variables belong to the whole test process and outlive this object. That is why the
    // test without a desktop has to unset the address itself.
    setenv("DBUS_SESSION_BUS_ADDRESS", address_.c_str(), 1);
    setenv("XDG_CONFIG_HOME", folder.path.c_str(), 1);
  }
  ~Desktop() {
    if (bus_) g_object_unref(bus_);
    // SIGKILL can't be held off, so the waitpid after it returns soon and leaves no zombie
    // process.
    kill(daemon_, SIGKILL);
    waitpid(daemon_, nullptr, 0);
  }

  // Takes a service name on the bus. The first call opens the connection, and later calls add
  // further names to it, so one filter answers for all of them.
  void Offer(const char* service) {
    if (!bus_) {
      // The first flag makes this side the client of the handshake. The second sends the greeting
      // a bus expects before it gives out names.
      auto flags = static_cast<GDBusConnectionFlags>(G_DBUS_CONNECTION_FLAGS_AUTHENTICATION_CLIENT |
                                                     G_DBUS_CONNECTION_FLAGS_MESSAGE_BUS_CONNECTION);
      bus_ = g_dbus_connection_new_for_address_sync(address_.c_str(), flags, nullptr, nullptr, nullptr);
      // The filter is in place before the name is requested, so no call to that name can slip past
      // it.
      g_dbus_connection_add_filter(bus_, Answer, this, nullptr);
    }
    // The call waits for the bus to reply, so an app started afterwards finds the service.
    g_variant_unref(g_dbus_connection_call_sync(
        bus_, "org.freedesktop.DBus", "/org/freedesktop/DBus", "org.freedesktop.DBus", "RequestName",
        g_variant_new("(su)", service, 0), nullptr, G_DBUS_CALL_FLAGS_NONE, -1, nullptr, nullptr));
  }
  // A click on the notification itself.
  void OpenNotification() const {
    // The signal goes to every listener. It carries the id that Notify was answered with and the
    // key "default", which the app gave to its action.
    g_dbus_connection_emit_signal(bus_, nullptr, "/org/freedesktop/Notifications", "org.freedesktop.Notifications",
                                  "ActionInvoked", g_variant_new("(us)", kId, "default"), nullptr);
  }
  // Returns a copy, since the filter may add a call at any moment.
  std::vector<std::string> Calls() {
    std::lock_guard lock(mutex_);
    return calls_;
  }

 private:
  // Each Notify gets this same id, so a test can look for it in the app's later CloseNotification.
  static constexpr unsigned kId = 7;

  // GDBus runs this on its own worker thread. A returned message travels on, a null return means
  // it was consumed. Signals, outgoing messages and replies must pass, or Offer would wait in vain
  // for the answer to its RequestName.
  static GDBusMessage* Answer(GDBusConnection* bus, GDBusMessage* message, gboolean isIncoming, void* context) {
    if (!isIncoming || g_dbus_message_get_message_type(message) != G_DBUS_MESSAGE_TYPE_METHOD_CALL) return message;
    auto& self = *static_cast<Desktop*>(context);
    GVariant* body = g_dbus_message_get_body(message);
    // Without type annotations the id 7 prints as "(7,)", so closing it is recorded as
    // "CloseNotification(7,)". A call without arguments leaves just the method's name.
    char* words = body ? g_variant_print(body, false) : g_strdup("");
    std::string method = g_dbus_message_get_member(message);
    {
      std::lock_guard lock(self.mutex_);
      self.calls_.push_back(method + words);
    }
    g_free(words);
    GDBusMessage* reply = g_dbus_message_new_method_reply(message);
    // Notify has to return an id. Other methods get an empty reply, which still ends the caller's
    // wait.
    if (method == "Notify") g_dbus_message_set_body(reply, g_variant_new("(u)", kId));
    g_dbus_connection_send_message(bus, reply, G_DBUS_SEND_MESSAGE_FLAGS_NONE, nullptr, nullptr);
    g_object_unref(reply);
    // A filter that returns null owns the message and has to release it.
    g_object_unref(message);
    return nullptr;
  }

  std::string address_;
  pid_t daemon_ = 0;
  GDBusConnection* bus_ = nullptr;
  // Guards calls_, which the filter's thread fills while the test's thread reads.
  std::mutex mutex_;
  std::vector<std::string> calls_;
};

// By an app that ran an hour ago.
static void Schedule(const TestFolder& folder, double inSeconds, double repeat = 0) {
  // Replaces the list with a single reminder. A negative inSeconds makes it overdue, and repeat is
  // in seconds too, so 86400 means daily.
  const std::string list = "lumo/device/notifications.json";
  folder.Write(list, R"([{"id": 1, "title": "Time to play!", "text": "The cat waits", "data": "cat", "at": )" +
                         std::to_string(static_cast<double>(time(nullptr)) + inSeconds) +
                         ", \"repeat\": " + std::to_string(repeat) + "}]");
  // With the file dated an hour back, a reminder due a second ago falls after the last writing of
  // the list.
  std::filesystem::last_write_time(folder.path / list,
                                   std::filesystem::file_time_type::clock::now() - std::chrono::hours(1));
}

// Waits for the login event in the app's log. The closing brace in the text sought means that
// "cat", the data of the scheduled reminder, is its only parameter.
static bool IsOpened(const TestFolder& folder) {
  const std::string opened = R"({"event":"n_login","parameters":{"type":"cat"})";
  return StartedApp::WaitUntil([&] { return folder.Read("lumo/cloud/events.jsonl").find(opened) != opened.npos; });
}

// Starts each test with one reminder already shown. The service must be on the bus and the list
// written before the app starts, so the app is held in an optional and made last. Members go in
// reverse order: first the app, then the bus, then the folder.
class AReminderAtTheDesktop : public testing::Test {
 protected:
  void SetUp() override {
    desktop.Offer("org.freedesktop.Notifications");
    Schedule(folder, -1);
    reminder.emplace(folder, "--headless --remind");
    // Once this holds, the tests may read the first call without checking for it.
    ASSERT_TRUE(StartedApp::WaitUntil([&] { return !desktop.Calls().empty(); })) << reminder->Said();
  }
  TestFolder folder;
  Desktop desktop{folder};
  std::optional<StartedApp> reminder;
};

TEST_F(AReminderAtTheDesktop, ComesOnceItIsDueAndStartsTheAppWithItsData) {
  EXPECT_THAT(desktop.Calls().at(0), HasSubstr("'Time to play!', 'The cat waits', ['default', 'Open']"));
  // While the first reminder still waits for a click, neither an overdue nor a future one may lead
  // to a second notification. Both starts just end with 0.
  for (double inSeconds : {-1, 100}) {
    Schedule(folder, inSeconds);
    EXPECT_EQ(StartedApp(folder, "--remind").ExitCode(), 0);
  }
  EXPECT_EQ(desktop.Calls().size(), 1u);
  desktop.OpenNotification();
  EXPECT_TRUE(IsOpened(folder)) << reminder->Said();
}

// Opening the app itself ends the waiting reminder process, which takes its notification, number
// 7, off the desktop.
TEST_F(AReminderAtTheDesktop, GoesOnceTheAppIsOpenedInAnotherWay) {
  StartedApp running(folder, "--headless --size 160x90");
  EXPECT_EQ(reminder->ExitCode(), 0);
  EXPECT_THAT(desktop.Calls(), Contains(StartsWith("CloseNotification(7")));
}

TEST(AtTheDesktop, TheRunningAppTakesAnOpenedReminderFromItsFirstMoment) {
  TestFolder folder;
  StartedApp running(folder, "--headless --size 160x90 --verbose");
  // The file shows that the app is far enough along to be found by the second start.
  ASSERT_TRUE(StartedApp::WaitUntil([&] { return std::filesystem::exists(folder.path / "lumo/running"); }));
  EXPECT_EQ(StartedApp(folder, "--opened cat").ExitCode(), 0);
  EXPECT_TRUE(IsOpened(folder)) << running.Said();
}

TEST(AtTheDesktop, TheUsersTimersCallForTheNextReminders) {
  TestFolder folder;
  Desktop desktop(folder);
  Schedule(folder, 100);
  EXPECT_EQ(StartedApp(folder, "--remind").ExitCode(), 0);
  // No service for timers is on the bus yet, so no unit files may be written.
  EXPECT_FALSE(std::filesystem::exists(folder.path / "systemd")) << "there are no timers";

  desktop.Offer("org.freedesktop.systemd1");
  Schedule(folder, -100, 86400);
  EXPECT_EQ(StartedApp(folder, "--remind").ExitCode(), 0);
  EXPECT_THAT(desktop.Calls(), Contains(StartsWith("RestartUnit('com.lumo.toddler.timer'")));
  // The text begins at the quote that closes the program's path, which differs from build to
  // build.
  EXPECT_THAT(folder.Read("systemd/user/com.lumo.toddler.service"),
              HasSubstr("\" \"--edition\" \"toddler\" --remind\n"));
  // A daily reminder that was due 100 seconds ago comes next at now - 100 + 86400, so the timer
  // has to name that day.
  time_t tomorrow = time(nullptr) - 100 + 86400;
  char day[32];
  // The day is taken in UTC. The space at the end closes the date, and the time after it isn't
  // compared.
  strftime(day, sizeof day, "OnCalendar=%Y-%m-%d ", gmtime(&tomorrow));
  EXPECT_THAT(folder.Read("systemd/user/com.lumo.toddler.timer"), HasSubstr(day));

  // With nothing left to remind of, the timer has to go as well.
  folder.Write("lumo/device/notifications.json", "[]");
  EXPECT_EQ(StartedApp(folder, "--remind").ExitCode(), 0);
  EXPECT_FALSE(std::filesystem::exists(folder.path / "systemd/user/com.lumo.toddler.timer"));
}

TEST(AtTheDesktop, WithoutOneNothingIsSaidOrLeft) {
  TestFolder folder;
  unsetenv("DBUS_SESSION_BUS_ADDRESS");
  // Without an address, D-Bus clients try a socket named "bus" in this folder. Pointing it at the
  // test's folder, which has none, keeps the tester's own desktop out.
  setenv("XDG_RUNTIME_DIR", folder.path.c_str(), 1);
  setenv("XDG_CONFIG_HOME", folder.path.c_str(), 1);
  Schedule(folder, -1);
  StartedApp reminder(folder, "--remind");
  EXPECT_EQ(reminder.ExitCode(), 0);
  EXPECT_EQ(reminder.Said(), "");
  EXPECT_FALSE(std::filesystem::exists(folder.path / "systemd"));
}

TEST(AtTheDesktop, TheMenuOpensTheAppAndItsLinks) {
  TestFolder folder;
  setenv("XDG_DATA_HOME", folder.path.c_str(), 1);
  folder.Write("bin/xdg-mime", "#!/bin/sh\necho \"$@\" >> '" + (folder.path / "asked").string() + "'\n");
  std::filesystem::permissions(folder.path / "bin/xdg-mime", std::filesystem::perms::owner_all);
  setenv("PATH", ((folder.path / "bin").string() + ":" + getenv("PATH")).c_str(), 1);
  const DesktopEntry entry{"com.lumo.test", "Lumo", "Games", "/icon.png", {"/my \"$100%\" apps\\lumo", "--edition"}};
  // The second round finds the entry in place and must not ask again, so "asked" holds one line at
  // the end.
  for (int start = 0; start < 2; ++start) KeepDesktopEntry(entry);
  std::string text = folder.Read("applications/com.lumo.test.desktop");
  // Two layers of escaping meet here. Inside quotes a backslash goes before a quote, a dollar or a
  // backslash, then the file format doubles each backslash. So one backslash in the path becomes
  // four, a quote gets two before it, and % becomes %%.
  EXPECT_THAT(text, HasSubstr(R"(Exec="/my \\"\\$100%%\\" apps\\\\lumo" --edition %u)"));
  EXPECT_THAT(text, HasSubstr("MimeType=x-scheme-handler/com.lumo.test;"));
  EXPECT_TRUE(StartedApp::WaitUntil([&] { return !folder.Read("asked").empty(); }));
  EXPECT_EQ(folder.Read("asked"), "default com.lumo.test.desktop x-scheme-handler/com.lumo.test\n");

  // An entry of the same name in a system folder makes the user's own one go. The missing folder
  // "/none" comes first in the list and must not end the search.
  folder.Write("system/applications/com.lumo.test.desktop", "[Desktop Entry]");
  setenv("XDG_DATA_DIRS", ("/none:" + (folder.path / "system").string()).c_str(), 1);
  KeepDesktopEntry(entry);
  EXPECT_EQ(folder.Read("applications/com.lumo.test.desktop"), "") << "an installed app stands there once";
}

TEST(AtTheDesktop, AProgramInAnOddFolderIsStartedByAPlainPath) {
  TestFolder folder;
  EXPECT_EQ(PlainPathTo("/usr/games/lumo", folder.path), "/usr/games/lumo");
  // Quotes, spaces, % or $ in a path lead to a link in the given folder, named after the program.
  // Both paths end in "lumo", so the second round has to replace the link of the first.
  for (std::string odd : {"/mum's \"own\" games/lumo", "/100% $HOME/lumo"}) {
    const std::string path = PlainPathTo(odd, folder.path / "device");
    EXPECT_EQ(path, (folder.path / "device/lumo").string());
    EXPECT_EQ(std::filesystem::read_symlink(path), odd);
  }
}

}  // namespace lumo
