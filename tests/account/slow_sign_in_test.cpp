#include "account/sign_in/pop_up_registration.h"
#include "parent.h"

// By the machine's clock: where time is stepped, every answer is there by the next frame.

namespace lumo {

class SlowSignInAlone : public testing::Test, protected Parent {
 protected:
  SlowSignInAlone() : Parent(Options()) {}
  static AppOptions Options() {
    setenv("SDL_AUDIODRIVER", "dummy", 1);
    AppOptions options = Player::Quiet();
    options.stepped = false;
    return options;
  }
};

TEST_F(SlowSignInAlone, AFailureByMailLeavesTheSignInInTheBrowser) {
  server.pages[kLogin] = {"<html>"};
  Start();
  auto isOn = [] { return Assets::Find<ServerConfigData>("ServerConfigData")->isRegistrationEnabled(); };
  ASSERT_TRUE(player.WaitUntil(isOn, 100));
  Set(Assets::Find<ManualSignInPostDataSO>("EmailSignInAnswer"), R"({"_timeout": 300})");
  PopUp_Registration::Activate(true, false, "lobby");
  Press("Google");
  LeaveAndComeBack();
  server.HoldAnswers();
  Type("Address", "anna@example.com");
  Type("Password", "hunter2");
  Press("Submit");
  const std::string scheme = ApplicationConfigProvider::DefaultInstance()->CurrentConfig()->GetBundleID();
  DeviceServices::ReceiveLink(scheme + "://loginDone?token=" + TokenFor(30));
  ASSERT_TRUE(user->isUserSignedIn());
  server.LetAnswersGo();
  EXPECT_TRUE(player.WaitUntil([] { return Sees("Continue"); }, 100));
  EXPECT_TRUE(user->isUserSignedIn());
}

}  // namespace lumo
