/*
 * Starts each edition with no addresses set and checks that it stays quiet and offers nothing that
 * would need one. The fixture brings the app past its start screen, then the tests read the
 * player's collected messages, or open the settings and look for buttons that must be absent.
 */
#include "account/rate/feedback_popups.h"
#include "account/rate/rate_popup.h"
#include "launch.h"

// The app as it is cloned: no server, no store page, no address of the maker's.

namespace lumo {

using testing::IsEmpty;

class FreshStart : public testing::TestWithParam<std::string>, protected Parent {
 protected:
  FreshStart() : Parent(Player::Quiet(), Addresses::Unset) {
    StartEdition(player, GetParam());
    player.Wait(7);
    // The button is pressed only if the edition shows one.
    if (FindObject("StartButton")) Press("StartButton");
    player.Wait(2);
  }
  static void ExpectNone(std::initializer_list<const char*> names) {
    for (auto name : names) EXPECT_FALSE(FindObject(name)) << name;
  }
};

TEST_P(FreshStart, HasNothingToComplainAbout) {
  // Half a minute more gives delayed work the time to complain.
  player.Wait(30);
  EXPECT_THAT(player.errors, IsEmpty());
  EXPECT_THAT(player.warnings, IsEmpty());
  EXPECT_THAT(player.infos, testing::Not(testing::Contains(testing::HasSubstr("before initializing"))))
      << "in a release this is a warning";
}

TEST_P(FreshStart, NoButtonLeadsNowhere) {
  ExpectNone({"Invitation", "ToMiniGames", "ShareButton", "RateButton", "SignIn"});
  Press("SettingsButton");
  PassTheGate();
  EXPECT_EQ(FindObject("Gallery") != nullptr, GetParam() == "toddler") << "the small edition has no painting";
  ExpectNone({"Rate", "Share", "Feedback", "Survey", "Mail", "Privacy", "Terms"});
  Press("Close");

  // Popups can also be asked for without a button. With no address to lead to, these two must not
  // open at all, and those after them must come without the buttons that need one.
  CommunityPopup::Activate();
  RatePopup::Activate(ActivationType::NOTIFICATION, "notification");
  EXPECT_FALSE(FindFirst<CommunityPopup>() || FindFirst<RatePopup>());
  GeoPromotionPopup::Activate(true, false);
  PopUp_ThankAndReport::Activate(false);
  ExpectNone({"TellUs", "Careers", "Submit"});
}

INSTANTIATE_TEST_SUITE_P(, FreshStart, testing::Values("toddler", "minigames"), [](auto& at) { return at.param; });

}  // namespace lumo
