/*
 * Plays through what two editions of the app leave for each other on one device: sign-in, version
 * and choice of lobby. Each launch runs in a forked process with its edition's own data folder,
 * while a shared folder carries values between them. State in memory is lost after each launch, so
 * whatever a later one sees has come through files. Expectations that fail in a child reach the
 * test through its exit status.
 */
#include <sys/wait.h>
#include <unistd.h>

#include <filesystem>

#include "account/sign_in/manager_registration.h"
#include "framework/core/lumo_plugins.h"
#include "launch.h"

// The two editions on one device, one launch after the other.

namespace lumo {

using testing::Contains;
using testing::HasSubstr;
using testing::IsEmpty;
using testing::StartsWith;

// The shared folder is set before any launch, so the children inherit it. They leave by _exit, so
// only the test's own process runs the destructor and removes the device.
class TwoEditions : public testing::Test {
 protected:
  TwoEditions() { setenv("LUMO_SHARED", (device / "shared").c_str(), 1); }
  ~TwoEditions() override { std::filesystem::remove_all(device); }

  // A process of its own, as on the device; the edition's data folder stays.
  void Launch(const std::string& edition, const std::function<void(Parent&)>& use) {
    // Output still in the buffer would be copied into the child and written twice.
    std::fflush(nullptr);
    if (pid_t process = fork()) {
      // Starts as a failure, so a wait that brings no status doesn't count as success.
      int status = 1;
      waitpid(process, &status, 0);
      ASSERT_EQ(status, 0) << "in a launch of " << edition;
      return;
    }
    {
      // This block ends the app before the process does, since _exit runs no destructors and the
      // app could not finish its files.
      AppOptions options = Player::Quiet();
      options.dataFolder = device / edition;
      Parent parent(options);
      use(parent);
      EXPECT_THAT(parent.player.errors, IsEmpty());
    }
    // _exit doesn't flush either. It is used so that the child ends here, with 1 after a failed
    // expectation, and doesn't go on to the remaining tests.
    std::fflush(nullptr);
    _exit(HasFailure());
  }
  // Leaves the toddler edition signed in, with a token ending in THERE. leaveBy is the button that
  // closes the invitation; "ToNewApp" leads to the store, so the gate has to be passed as well.
  void SignInToTheToddlerEdition(const std::string& leaveBy) {
    Launch("toddler", [&](Parent& parent) {
      parent.user->UpdateUserToken(Parent::TokenFor(30, "THERE"));
      StartEdition(parent.player, "toddler");
      parent.Press(leaveBy);
      EXPECT_EQ(Parent::OpenedPages(), "") << "the gate comes before the store";
      if (leaveBy == "ToNewApp") parent.PassTheGate();
    });
  }
  static std::string Shared(const std::string& key) {
    return LumoPlugins::ReadSharedString("com.lumo.toddler", "PW_" + key, "");
  }

  // The process id keeps test runs side by side apart. The path is made before the fork, so all
  // launches of a test use the same one.
  std::filesystem::path device = std::filesystem::temp_directory_path() / ("lumo-device-" + std::to_string(getpid()));
};

TEST_F(TwoEditions, TheSignInComesAlongIsExchangedAndLeavesNoTrace) {
  SignInToTheToddlerEdition("ToNewApp");
  Launch("minigames", [](Parent& parent) {
    // Read before the edition starts, because the start clears the shared values. The endings HERE
    // and THERE tell the new token from the old.
    std::string left = Shared("UserToken"), own = Parent::TokenFor(30, "HERE");
    EXPECT_THAT(left, testing::EndsWith("THERE"));
    // The test server answers the exchange with the new token. The page and the address must be
    // set before the start, which makes the request.
    parent.server.pages[Parent::kTransfer] = {"{\"token\": \"" + own + "\"}"};
    Set(Assets::Find<ServerEnvironmentData>("ProductionServers"),
        "{\"_configUrlSchema\": \"" + parent.server.Url("/{0}.json") + "\"}");
    StartEdition(parent.player, "minigames");
    EXPECT_THAT(parent.Events(), Contains(StartsWith("kw_transfer_state came_signed_in")));
    EXPECT_EQ(parent.RequestsTo(Parent::kTransfer).at(0).get_header_value("Authorization"), "Bearer " + left);
    EXPECT_EQ(parent.user->rawToken(), own);
    for (auto key : {"UserSignInStatus", "UserToken", "UserEmail", "DeviceID"}) EXPECT_EQ(Shared(key), "") << key;
    // The token that was handed over must not turn up in the log.
    EXPECT_THAT(parent.player.infos, testing::Not(Contains(HasSubstr("THERE"))));
  });
  // Another start of the first edition must not disturb the second, which keeps its lobby and its
  // own token in the launch after.
  Launch("toddler", [](Parent& parent) { StartEdition(parent.player, "toddler"); });
  Launch("minigames", [](Parent& parent) {
    StartEdition(parent.player, "minigames");
    EXPECT_TRUE(LobbyShows<SceneMapGrid>()) << "it keeps to its lobby";
    EXPECT_THAT(parent.user->rawToken(), testing::EndsWith("HERE"));
    EXPECT_THAT(parent.player.infos, Contains("UURD: UASI"));
  });
}

TEST_F(TwoEditions, AfterSigningOutThereIsNothingToTakeOver) {
  SignInToTheToddlerEdition("Close");
  Launch("toddler", [](Parent& parent) {
    StartEdition(parent.player, "toddler");
    // Shows that there was something to clear, so the empty values after signing out mean
    // something.
    EXPECT_EQ(Shared("UserEmail"), "anna@example.com");
    Assets::Find<RegistrationEventMediatorSO>("SignInEvents")->SignOutButtonClickEvent.Raise();
    for (auto key : {"UserToken", "UserEmail", "DeviceID"}) EXPECT_EQ(Shared(key), "") << key;
  });
  Launch("minigames", [](Parent& parent) {
    StartEdition(parent.player, "minigames");
    EXPECT_FALSE(parent.user->isUserSignedIn());

    // A link from the other edition arrives while the app runs and opens the invitation to
    // continue.
    DeviceServices::ReceiveLink("com.lumo.minigames://open?from=pw");
    parent.player.Wait(1);
    EXPECT_FALSE(FindObject("SignInHere")) << "there is no server to sign in to";
    parent.Press("Continue");
    EXPECT_TRUE(FindObject("Invite")) << "it opened by itself, so the gate comes first";
    parent.PassTheGate();
    EXPECT_FALSE(FindObject("Invite"));
  });
}

// Gives the name of the picture on a button's "Icon" child. The button has to be in the scene.
static std::string PictureOn(const char* button) {
  return FindObject(button)->transform->Find("Icon")->Get<Image>()->sprite->name;
}

TEST_F(TwoEditions, AtSeaTheSmallEditionLeadsBackToTheOther) {
  SignInToTheToddlerEdition("Close");
  // Only this launch gets the remote value. StartEdition overwrites the values each time, so what
  // the last launch shows has to come from what was kept on the device.
  Launch("minigames", [](Parent& parent) { StartEdition(parent.player, "minigames", "show_pw_scene = True"); });
  Launch("toddler", [](Parent& parent) { StartEdition(parent.player, "toddler"); });
  Launch("minigames", [](Parent& parent) {
    StartEdition(parent.player, "minigames");
    EXPECT_FALSE(FindObject("ToMiniGames"));
    EXPECT_EQ(PictureOn("ToToddler"), "lion");
    parent.Press("ToToddler");
    parent.PassTheGate();
    parent.Press("OpenSprouts");
    EXPECT_THAT(Parent::OpenedPages(), HasSubstr("com.lumo.toddler://init?from=kw1"));
  });
}

TEST_F(TwoEditions, OnlyVersionsThatHandOverCountAsNew) {
  // The version parts compare as numbers, so 9.10 is later than 9.7.13, though as text it would
  // come first. An unreadable or empty version counts as old. The null case has to stand first, as
  // a version once written stays on the device for the rounds after it.
  const std::pair<const char*, const char*> states[] = {{nullptr, "none"},          {"9.7.12", "old_signed_out"},
                                                        {"9.7.13", "signed_out"},   {"9.10", "signed_out"},
                                                        {"10.x", "old_signed_out"}, {"", "old_signed_out"}};
  for (auto [version, state] : states) {
    Launch("minigames", [&](Parent& parent) {
      // The data folder outlives the launch, and an event of an earlier round could satisfy the
      // check below.
      Files::Delete("cloud/events.jsonl");
      if (version) SharedTexts::Write("com.lumo.toddler", "PW_Version", version);
      StartEdition(parent.player, "minigames");
      EXPECT_THAT(parent.Events(), Contains(StartsWith(std::string("kw_transfer_state ") + state)));
    });
  }
}

TEST_F(TwoEditions, AnInvitationDeclinedForGoodComesOnlyByItsButton) {
  Launch("toddler", [](Parent& parent) {
    StartEdition(parent.player, "toddler");
    // The start is held until the invitation is answered, and this sound marks that it goes on.
    EXPECT_FALSE(parent.player.Heard("fx_cartoon_ascend")) << "the sea waits";
    parent.Press("NeverAgain");
    EXPECT_TRUE(parent.player.Heard("fx_cartoon_ascend"));
  });
  Launch("toddler", [](Parent& parent) {
    StartEdition(parent.player, "toddler");
    EXPECT_FALSE(FindObject("Invitation"));
    EXPECT_EQ(PictureOn("ToMiniGames"), "teddy");
    parent.Press("ToMiniGames");
    parent.PassTheGate();
    parent.Press("ToNewApp");
    EXPECT_THAT(Parent::OpenedPages(), HasSubstr("apps/com.lumo.minigames"));
    // The invitation now came by its button, and answering it must not set off the start a second
    // time.
    EXPECT_EQ(std::ranges::count(parent.player.sounds, "fx_cartoon_ascend"), 1) << "the start goes on only once";
  });
}

TEST_F(TwoEditions, GeorgianModeSetsTheLanguageOnceAndPresentsTheStudioAtEveryFifthStart) {
  for (int start = 1; start <= 6; ++start) {
    Launch("toddler", [&](Parent& parent) {
      StartEdition(parent.player, "toddler", "georgian_mode = True");
      EXPECT_EQ(LocalizationManager::ActiveLanguageUniversalID(), start == 1 ? "ka" : "en");
      EXPECT_EQ(static_cast<bool>(FindObject("Dimmer")), start == 1 || start == 5) << start;
      EXPECT_TRUE(FindObject("AboutButton"));
      EXPECT_FALSE(FindObject("ToMiniGames"));
      // Puts English back after each start. If the mode set the language again at starts 2 to 6,
      // "ka" would show up there.
      LocalizationManager::SetActiveLanguage(LocalizationManager::English());
    });
  }
}

}  // namespace lumo
