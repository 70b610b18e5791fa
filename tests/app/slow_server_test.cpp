#include <filesystem>

#include "launch.h"

// The account by the machine's clock, with a server that takes its time. Where time is stepped, every answer is there
// by the next frame.

namespace lumo {

class SlowServerAlone : public testing::Test {
 protected:
  enum Network { kSlow, kNone };
  struct Start : Parent {
    explicit Start(Network network) : Parent(Options()) {
      constexpr const char* patient = R"({"_timeout": 300})";  // the machine may be busy
      Set(config, patient);
      Set(Assets::Find<ServerInitData>("ServerInitData"), patient);
      Set(Assets::Find<ServerEnvironmentData>("ProductionServers"),
          "{\"_configUrlSchema\": \"" + server.Url("/{0}.json") + "\"}");
      server.pages["/minigames.json"].text.replace(server.pages["/minigames.json"].text.find("999"), 3, "1");
      network == kSlow ? server.HoldAnswers() : server.Stop();
      Device::PretendOffline(network == kNone);
      UseTestCatalogue();
      DeclineTheInvitation();
      EXPECT_TRUE(player.LoadScene("Main"));
    }
    static AppOptions Options() {
      setenv("SDL_AUDIODRIVER", "dummy", 1);
      AppOptions options = Player::Quiet();
      options.dataFolder = std::filesystem::temp_directory_path() / "data";
      options.stepped = false;
      return options;
    }
    bool WaitUntil(const std::function<bool()>& condition) { return player.WaitUntil(condition, 100); }
    bool ComesToTheSea() { return WaitUntil(LobbyShows<SeaLobby>); }

    Ref<ServerConfigData> config = Assets::Find<ServerConfigData>("ServerConfigData");
  };

  static bool ShowsButton() { return static_cast<bool>(FindObject("SignIn")); }
};

TEST_F(SlowServerAlone, TheAccountIsThereAtEveryStart) {
  {
    Start first(kSlow);
    ASSERT_TRUE(first.ComesToTheSea());
    EXPECT_FALSE(ShowsButton());
    first.server.LetAnswersGo();
    EXPECT_TRUE(first.WaitUntil(ShowsButton)) << "it comes by itself";
  }
  std::this_thread::sleep_for(std::chrono::seconds(2));  // the configuration runs out
  {
    Start second(kSlow);
    EXPECT_FALSE(second.config->isLoaded());
    EXPECT_TRUE(second.WaitUntil([&] { return second.config->isRegistrationEnabled(); })) << "as the last one said";
    second.server.LetAnswersGo();
    EXPECT_TRUE(second.WaitUntil([&] { return second.config->isLoaded(); }));
    ASSERT_TRUE(second.ComesToTheSea());
    EXPECT_TRUE(ShowsButton());
  }
  std::this_thread::sleep_for(std::chrono::seconds(2));
  {
    Start third(kNone);
    ASSERT_TRUE(third.ComesToTheSea());
    EXPECT_TRUE(third.WaitUntil(ShowsButton));
    third.player.Wait(3);  // the strip sweeps by
    third.Press("SignIn");
    third.PassTheGate();
    EXPECT_TRUE(third.WaitUntil([] { return Parent::Sees("No internet connection"); }));
  }
}

}  // namespace lumo
