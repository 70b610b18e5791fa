/*
 * Opens the pop-ups one after another as a parent would, and lets Look judge each state on the
 * way. The walks share one running app, so each has to leave its last pop-up before the next
 * begins. A second test takes ways out of the settings step by step and measures how the rest are
 * laid out.
 */
#include "looks.h"
#include "account/gallery/gallery_files.h"
#include "account/gallery/gallery_popup.h"
#include "account/promotion/community_popup.h"
#include "account/promotion/geo_promotion_popup.h"
#include "account/promotion/new_game_popup.h"
#include "account/promotion/pop_up_alert.h"
#include "account/rate/feedback_popups.h"
#include "account/rate/rate_popup.h"
#include "account/settings/settings_pop_up.h"
#include "account/sign_in/pop_up_registration.h"
#include "account/sign_in/registration_info_popup.h"
#include "account/survey/survey_pop_up.h"
#include "engine/draw/picture.h"
#include "framework/core/application_session_info.h"
#include "framework/core/manager_app.h"
#include "questions.h"

// Walks through every pop-up in every language.

namespace lumo {

class ParentLooks : public Looks {
 protected:
  void WalkThroughTheAccount() {
    // The first Submit comes with an address but no password, so the sign-in page is looked at
    // after that attempt. After the two switches the form is filled in fully and the server's
    // token answers it.
    PopUp_Registration::Activate(true, false, "lobby");
    Type("Address", "anna@example.com");
    Press("Submit");
    LookAndPress("sign_in", "Switch");
    LookAndPress("sign_up", "Switch");
    Type("Address", "anna@example.com");
    Type("Password", "secret");
    Press("Submit");
    LookAndPress("signed_in", "Continue");
    LookAndPress("profile", "DeleteAccount");
    Look("delete");
    using enum RegistrationInfoType;
    // Each type is opened over the one before, and the Ok below belongs to the last. Its name goes
    // into that of the picture, so that the three don't overwrite each other.
    for (auto type : {Loader, DeleteUserError, SuccessfullyRemoveUserAccount}) {
      RegistrationInfoPopup::Activate(type, false, "");
      Look("delete_" + std::string(EnumName(type)));
    }
    Press("Ok");
  }

  void WalkThroughTheSettings() {
    SettingsPopUp::Activate();
    Press("Music");
    LookAndPress("settings", "ActiveLanguage");
    Look("languages");
    player.Tap(Vec2{8, 0});
    Press("Share");
    LookAndPress("share", "Close");
    PopUp_Report::Activate();
    LookAndPress("feedback", "Close");
    // The two ways of opening lead to different pages: the one opened by hand is only looked at,
    // the other is followed through the stars and the gate to the thanks.
    RatePopup::Activate(ActivationType::MANUAL, "");
    LookAndPress("rate", "Close");
    RatePopup::Activate(ActivationType::NOTIFICATION, "");
    Press("Star 3");
    LookAndPress("stars", "Submit");
    PassTheGate();
    LookAndPress("thanks", "Close");
  }

  void WalkThroughTheSurvey() {
    // The steps must match the order of the questions that the server hands out: two with answers
    // to tap, one for words, and a last one with answers that ends in Send instead of Next.
    SurveyPopUp::Activate(server.Url("/questions"), server.Url("/answers"));
    LookAndPress("survey", "Submit");
    player.Tap(FindFirst<ItemSurveyAnswer>());
    LookAndPress("survey_choice", "Next");
    player.Tap(FindFirst<ItemSurveyAnswer>());
    Press("Next");
    Type("Words", "More games with dinosaurs, please. And a way to switch the music off in only one game.");
    LookAndPress("survey_text", "Next");
    player.Tap(FindFirst<ItemSurveyAnswer>());
    LookAndPress("survey_range", "Send");
    LookAndPress("survey_end", "Close");
  }

  void WalkThroughTheGallery() {
    SettingsPopUp::Activate();
    Press("Gallery");
    LookAndPress("gallery_empty", "Close");
    Press("Close");
    for (uint8_t i = 0; i < 11; ++i) {
      std::vector<uint8_t> pixels;
      // The colours stay within a byte: 10 * 25 is 250, and 1199 / 5 is 239. The red differs from
      // picture to picture, so that they can be told apart.
      for (int at = 0; at < 40 * 30; ++at) pixels.insert(pixels.end(), {uint8_t(i * 25), uint8_t(at / 5), 220, 255});
      std::string png = Pixels::From(40, 30, pixels).ToPng(), file = GalleryFiles::NewFileName("sky");
      Files::Write(GalleryFiles::ImagePath(file), png);
      // The same small picture serves as its own thumbnail, under the same name in the other
      // folder.
      Files::Write(GalleryFiles::ThumbnailPath(file), png);
    }
    GalleryPopup::Activate(true, true);
    Press("Select");
    Look("gallery_hint");
    player.Tap(FindFirst<GalleryElement>());
    LookAndPress("gallery_selected", "Delete");
    LookAndPress("gallery_question", "Keep");
    Press("Cancel");
    player.Tap(FindFirst<GalleryElement>());
    Type("NameField", "Mia");
    LookAndPress("gallery_share", "Back");
    Press("Close");
  }

  void WalkThroughTheOffers() {
    CommunityPopup::Activate();
    LookAndPress("community", "Close");
    GeoPromotionPopup::Activate(true, false);
    LookAndPress("studio", "Close");
    PopUp_Alert::Activate("TEXT_NO_INTERNET_CONNECTION");
    LookAndPress("alert", "Close");
    // The first call brings the panel into being so that its module can be set; the second, with
    // the day count raised, is the one that is looked at.
    NewGamePopupController::Activate(false);
    Set(FindFirst<NewGamePopupPanel>(true), R"({"_moduleIdentifier": "TestNumbersView"})");
    ApplicationSessionInfo::PlayedDayCount = 1;
    NewGamePopupController::Activate(false);
    LookAndPress("new_game", "Close");
  }
};

TEST_P(ParentLooks, EverythingFitsAndCanBeRead) {
  // The pages are laid out before the app starts, so they are there whenever it asks.
  server.pages[kLogin] = {"{\"token\": \"" + TokenFor(30) + "\"}"};
  server.pages["/questions"] = {kSurveyQuestions};
  Start();
  auto& logins = Assets::Find<ServerInitData>("ServerInitData")->logins;
  logins.insert(logins.end(), {{"Facebook", ""}, {"Email", ""}});
  // The language is chosen after the start and before the first pop-up, so that all the screens of
  // the walk are in it.
  LocalizationManager::SetActiveLanguage(LocalizationManager::GetLanguageFromName(std::get<0>(GetParam())));
  WalkThroughTheAccount();
  WalkThroughTheSettings();
  WalkThroughTheSurvey();
  WalkThroughTheGallery();
  WalkThroughTheOffers();
}

// An edition hides each way whose address it lacks.
TEST_P(ParentLooks, TheSettingsAreBalancedWithAnyNumberOfWays) {
  Start();
  LocalizationManager::SetActiveLanguage(LocalizationManager::GetLanguageFromName(std::get<0>(GetParam())));
  Ref<PlatformSpecificData> edition = ManagerApp::Config()->TryGetPlatformSpecificData();
  // The losses add up, as nothing is given back between the rounds: the first takes nothing, and
  // each one after it costs one more way, so 4, 3, 2, 1 and 0 are left.
  const std::function<void()> losses[] = {
      [] {}, [] { Assets::Find<ServerInitData>("ServerInitData")->surveys.questions.clear(); },
      [&] { edition->_termsOfUseUrl.clear(), RatePopup::CanShowRateButton = false; },
      [] { Assets::Find<ShareLinksConfig>("ShareLinks")->arrayDataShareLinks.clear(); },
      [&] {
        edition->_privacyPolicyUrl.clear();
        Set(MailReportSystem::Instance(), R"({"_supportAddress": ""})");
        Assets::Find<ServerConfigData>("ServerConfigData")->MarkAsDirty();
      }};
  int left = 4;
  for (auto& lose : losses) {
    lose();
    SettingsPopUp::Activate();
    Look("settings_" + std::to_string(left));
    Rect panel = FindFirst<SettingsPopUp>()->transform->Find("Panel")->Get<RectTransform>()->WorldRect();
    // The lean is the sum of the centres' x and is zero when the row is balanced: two at -3 and 3
    // cancel out, and a single one must stand at 0.
    float lean = 0, lowest = 0;
    int shown = 0;
    for (std::string name : {"Age 1", "Rate", "Share", "Feedback", "Survey", "Mail"}) {
      Ref<SceneObject> way = FindObject(name);
      if (!way) continue;
      Rect area = way->Get<RectTransform>()->WorldRect();
      lowest = std::min(lowest, area.y);
      // The age button counts for the lowest edge but not as a way, so there is still something to
      // measure when no way is left.
      if (name != "Age 1") lean += area.Center().x, ++shown;
    }
    EXPECT_EQ(shown, left--);
    EXPECT_NEAR(lean, 0, 0.01f);
    // The gap may be anything from 0.7 to 2.3 units.
    EXPECT_NEAR(lowest - panel.y, 1.5f, 0.8f) << "neither cramped nor bare below the last row";
    Press("Close");
  }
}

// Four languages in two widths run each test eight times. At a height of 540 the widths make a 4:3
// screen and a long 20:9 one.
INSTANTIATE_TEST_SUITE_P(, ParentLooks,
                         testing::Combine(testing::Values("en", "de", "ka", "ar"), testing::Values(720, 1200)));

}  // namespace lumo
