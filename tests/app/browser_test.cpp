#include "../account/parent.h"
#include "app/startup/join_desktop.h"
#include "engine/device/single_copy.h"
#include "started_app.h"

namespace lumo {

// With a window, a real browser and the desktop's own way from a link to its program. tools/try_browser prepares them.
class DISABLED_Browser : public testing::Test, protected Parent {
 protected:
  DISABLED_Browser() : Parent(Options()) {}
  static AppOptions Options() {
    setenv("XDG_DATA_HOME", (std::string(std::getenv("HOME")) + "/.local/share").c_str(), 1);  // the browser's entry
    ClaimDataFolder("", {});
    AppOptions options = Player::Quiet();
    options.dataFolder = Files::DataFolder();
    options.headless = false;
    options.draws = true;
    return options;
  }
  // "Always allow this page to open links of this type in the associated app"
  void AllowLinks() const {
    const std::filesystem::path profile = std::filesystem::path(std::getenv("HOME")) / "browser/Default";
    std::filesystem::create_directories(profile);
    std::ofstream(profile / "Preferences") << R"({"protocol_handler": {"allowed_origin_protocol_pairs": {")"
                                           << server.Url() << R"(": {"com.lumo.toddler": true}}}})";
  }
  // For some real seconds, in which the app goes on.
  void LetTheBrowserWork() {
    for (int i = 0; i < 60; ++i, std::this_thread::sleep_for(std::chrono::milliseconds(50))) player.Step();
  }
};

TEST_F(DISABLED_Browser, ContinueBringsTheParentBackSignedIn) {
  server.pages["/google"] = {"<title>Google</title><a autofocus href='com.lumo.toddler://loginDone?token=" +
                                 TokenFor(30) + "'><h1>Continue</h1></a>",
                             MoodyServer::kWell, 200, "text/html"};
  Start();
  JoinDesktop({StartedApp::Path(), "--edition", "toddler"});
  Assets::Find<ServerInitData>("ServerInitData")->logins = {{"Google", server.Url("/google")}};
  AllowLinks();
  Press("SignIn");
  PassTheGate();
  Press("Google");
  for (int tries = 0; tries < 20 && !user->isUserSignedIn(); ++tries) {
    LetTheBrowserWork();
    std::ignore = std::system("xdotool search --onlyvisible --name '^Google' windowfocus key Return");
  }
  EXPECT_TRUE(Sees("anna@example.com"));
}

}  // namespace lumo
