/*
 * Checks what the device services do for a running App: opening URLs, sharing and saving pictures,
 * notifications, links and texts shared between apps. Tests look at the effects from outside, in
 * the files of a TestFolder or through a fake xdg-open placed first in PATH. Answers to callbacks
 * arrive during app->Step(), so a test has to step before it reads them. Setting app to nullptr
 * and calling Start again plays a second run over the same folder.
 */
#include <gtest/gtest.h>

#include <thread>

#include "engine/device/device.h"
#include "engine/device/shared_texts.h"
#include "engine/phases.h"
#include "engine/time/time.h"
#include "test_folder.h"

namespace lumo {

class DeviceTest : public testing::Test {
 protected:
  void Start() { app = std::make_unique<App>(folder.Quiet()); }
  TestFolder folder;
  // Declared after the folder, so the app is destroyed first, while its files still exist.
  std::unique_ptr<App> app;
};

TEST_F(DeviceTest, AUrlIsOneArgumentAndNoShellSeesIt) {
  AppOptions options;  // with a window: URLs are really opened
  options.dataFolder = folder.path.string();
  StartStorage(options);
  // Writes the number of arguments and the first one into "part", then renames it. A rename within
  // a folder happens at once, so the waiting loop below can't read a half-written "opened".
  folder.Write("bin/xdg-open", "#!/bin/sh\nprintf '%s %s' $# \"$1\" > " + (folder.path / "part").string() + "\nmv " +
                                   (folder.path / "part").string() + " " + (folder.path / "opened").string() + "\n");
  std::filesystem::permissions(folder.path / "bin/xdg-open", std::filesystem::perms::owner_all);
  // The old PATH stays behind the new entry, because the script itself needs mv.
  setenv("PATH", ((folder.path / "bin").string() + ":" + getenv("PATH")).c_str(), 1);

  std::string url = "mailto:a@b.org?body=x y;touch $(pwd) 'z' &";
  EXPECT_TRUE(DeviceServices::OpenUrl(url));
  for (int i = 0; i < 1000 && !std::filesystem::exists(folder.path / "opened"); ++i) {
    std::this_thread::sleep_for(std::chrono::milliseconds(5));
  }
  EXPECT_EQ(folder.Read("opened"), "1 " + url);
  // None of these is a URL with a scheme; "-x:y" has a colon, yet a program would take it for an
  // option.
  for (auto* wrong : {"", "--help", "/etc/passwd", "no url", "-x:y"})
    EXPECT_FALSE(DeviceServices::OpenUrl(wrong)) << wrong;
}

TEST_F(DeviceTest, WhoSharesAPictureHearsWhetherAProgramTakesIt) {
  AppOptions options = folder.Quiet();
  options.headless = false;
  app = std::make_unique<App>(options);
  setenv("PATH", ((folder.path / "bin").string() + ":" + getenv("PATH")).c_str(), 1);
  for (const bool takesIt : {true, false}) {
    // The script succeeds if the file exists, isn't empty and takesIt is true, so a wrong path
    // fails the first round.
    folder.Write("bin/xdg-open", std::string("#!/bin/sh\n[ -s \"$1\" ] && ") + (takesIt ? "true" : "false"));
    std::filesystem::permissions(folder.path / "bin/xdg-open", std::filesystem::perms::owner_all);
    Files::Write("cat.png", "png");
    // An empty optional equals neither true nor false, so an answer that doesn't come within the
    // loop fails the check too.
    std::optional<bool> answer;
    DeviceServices::ShareFile("cat.png", "", [&](bool isShared) { answer = isShared; });
    for (int i = 0; i < 1000 && !answer; ++i) {
      std::this_thread::sleep_for(std::chrono::milliseconds(5));
      app->Step();
    }
    EXPECT_EQ(answer, takesIt);
  }
}

TEST_F(DeviceTest, HeadlessOnlyKeepsWhatAPhoneWouldDo) {
  Start();
  EXPECT_TRUE(DeviceServices::OpenUrl("https://example.com/?a=1"));
  EXPECT_NE(folder.Read("data/device/opened_urls.json").find("https://example.com/?a=1"), std::string::npos);

  Permission permission = Permission::NotAskedYet;
  DeviceServices::RequestAlbumPermission([&](Permission answer) { permission = answer; });
  std::string savedAs;
  // The slashes in the name become underscores and one more goes in front, so the picture can't
  // climb out of its album.
  DeviceServices::SaveToAlbum("png", "Our Pictures", "../../cat.png", [&](bool, std::string path) { savedAs = path; });
  EXPECT_EQ(permission, Permission::NotAskedYet) << "answers come later, as on a phone";
  app->Step();
  EXPECT_EQ(permission, Permission::Granted);
  EXPECT_EQ(folder.Read("data/device/album/Our Pictures/_.._.._cat.png"), "png");
  EXPECT_TRUE(std::filesystem::exists(savedAs)) << savedAs;
}

TEST_F(DeviceTest, OnADesktopTheAlbumLiesAmongTheUsersPictures) {
  setenv("HOME", folder.path.c_str(), 1);
  // XDG_CONFIG_HOME would take precedence over $HOME/.config, where the test puts its file.
  unsetenv("XDG_CONFIG_HOME");
  folder.Write(".config/user-dirs.dirs", "XDG_MUSIC_DIR=\"$HOME/Musik\"\nXDG_PICTURES_DIR=\"$HOME/Bilder\"\n");
  AppOptions options = folder.Quiet();
  options.headless = false;
  app = std::make_unique<App>(options);
  DeviceServices::SaveToAlbum("png", "Album", "cat.png", {});
  app->Step();
  EXPECT_EQ(folder.Read("Bilder/Album/cat.png"), "png");
}

TEST_F(DeviceTest, NotificationsWaitAcrossRuns) {
  Start();
  double now = Time::Unix();
  DeviceServices::Schedule({.id = 1, .title = "tomorrow", .data = "d", .at = now + 86400});
  DeviceServices::Schedule({.id = 2, .title = "soon", .at = now + 0.5});
  // Reusing id 1 replaces "tomorrow" instead of adding a third, so two remain.
  DeviceServices::Schedule({.id = 1, .title = "today", .at = now + 3600});
  ASSERT_EQ(DeviceServices::ScheduledNotifications().size(), 2u);
  EXPECT_EQ(DeviceServices::ScheduledNotifications()[0].title, "soon");
  for (int i = 0; i < 60; ++i) app->Step();
  // The first run has to end before the second starts; what is listed then must have outlived the
  // app.
  app = nullptr;
  Start();
  ASSERT_EQ(DeviceServices::ScheduledNotifications().size(), 2u) << "the new run begins at the same date";
  DeviceServices::CancelNotification(2);
  EXPECT_EQ(DeviceServices::ScheduledNotifications().at(0).title, "today");
  DeviceServices::CancelAllNotifications();
  EXPECT_TRUE(DeviceServices::ScheduledNotifications().empty());
}

TEST_F(DeviceTest, LinksBeforeAndDuringTheRun) {
  // There is no app yet, so this becomes the launch link. The one received later goes to the
  // listeners and leaves LaunchLink as it was.
  DeviceServices::ReceiveLink("lumo://open?from=pw");
  Start();
  std::string opened;
  DeviceServices::OnLinkOpened().Add([&](std::string link) { opened = link; });
  DeviceServices::ReceiveLink("lumo://init");
  EXPECT_EQ(DeviceServices::LaunchLink(), "lumo://open?from=pw");
  EXPECT_EQ(opened, "lumo://init");
}

TEST_F(DeviceTest, SharedTextsReachAnAppWithAnotherDataFolder) {
  namespace fs = std::filesystem;
  setenv("LUMO_SHARED", (folder.path / "shared").c_str(), 1);
  Start();
  EXPECT_EQ(SharedTexts::Read("com.first", "token", "none"), "none");
  SharedTexts::Write("com.first", "token", "a secret");
  app = nullptr;
  // Without the old data folder the next run stands for another app: what it still reads can come
  // from the shared folder alone.
  fs::remove_all(folder.path / "data");
  folder.Write("shared/com.first/token.999999999-1.unfinished", "a killed app left this");
  Start();
  EXPECT_FALSE(fs::exists(folder.path / "shared/com.first/token.999999999-1.unfinished"));
  EXPECT_EQ(SharedTexts::Read("com.first", "token"), "a secret");
  EXPECT_EQ(SharedTexts::Read("com.second", "token", "none"), "none");
  // The file must not hold the text in readable form, though Read gives it back unchanged.
  EXPECT_EQ(folder.Read("shared/com.first/token").find("secret"), std::string::npos);
  EXPECT_EQ(fs::status(folder.path / "shared").permissions(), fs::perms::owner_all);
}

}  // namespace lumo
