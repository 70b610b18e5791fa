#include "account/gallery/gallery_files.h"
#include "account/gallery/gallery_popup.h"
#include "account/promotion/community_popup.h"
#include "account/promotion/geo_promotion_popup.h"
#include "account/promotion/new_game_popup.h"
#include "account/promotion/pop_up_alert.h"
#include "account/rate/rate_popup.h"
#include "account/settings/settings_pop_up.h"
#include "account/sign_in/pop_up_registration.h"
#include "account/sign_in/registration_info_popup.h"
#include "account/survey/survey_pop_up.h"
#include "engine/draw/picture.h"
#include "framework/core/application_session_info.h"
#include "parent.h"
#include "questions.h"

// Walks through every pop-up in every language. With LUMO_PICTURES=folder it leaves a picture of each there.

namespace lumo {

class ParentLooks : public testing::TestWithParam<std::tuple<std::string, int>>, protected Parent {
 protected:
  ParentLooks() : Parent(Options()) {}
  static AppOptions Options() {
    AppOptions options = Player::Quiet();
    options.width = std::get<1>(GetParam());
    options.height = 540;
    options.draws = std::getenv("LUMO_PICTURES");
    return options;
  }

  void Look(const std::string& name) {
    player.Wait(0.4f);
    Rect screen = Camera::Main()->View();
    for (auto& button : FindAll<ButtonScale>()) {
      Rect area = RectOf(*button)->WorldRect();
      bool scrolls = static_cast<bool>(button->GetInParents<ScrollView>());
      EXPECT_TRUE(scrolls || (screen.Contains(area.Min()) && screen.Contains(area.Max())))
          << name << ": " << button->Name();
    }
    for (auto& label : FindAll<Label>()) {
      if (label->text.empty()) continue;
      Vec2 spare = LocalRectOf(*label).Size() - label->TextSize();
      EXPECT_FALSE(label->text.starts_with("TEXT_")) << name << ": " << label->text;
      EXPECT_TRUE(spare.x > -0.05f && spare.y > -0.05f) << name << ": " << label->text << " doesn't fit";
      EXPECT_GE(label->ShownFontSize(), 0.38f) << name << ": " << label->text;
    }
    auto [language, width] = GetParam();
    if (const char* folder = std::getenv("LUMO_PICTURES"))
      player.Running().SavePicture(
          StringUtils::Fill("{0}/{1}-{2}-{3}.png", {folder, name, language, std::to_string(width)}));
  }
  void LookAndPress(const std::string& name, const std::string& button) {
    Look(name);
    Press(button);
  }

  void WalkThroughTheAccount() {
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
    LookAndPress("languages", "Ways");
    Press("Share");
    LookAndPress("share", "Close");
    SettingsPopUp::Activate();
    Press("Feedback");
    LookAndPress("feedback", "Close");
    RatePopup::Activate(ActivationType::MANUAL, "");
    LookAndPress("rate", "Close");
    RatePopup::Activate(ActivationType::NOTIFICATION, "");
    Press("Star 3");
    LookAndPress("stars", "Submit");
    LookAndPress("thanks", "Close");
  }

  void WalkThroughTheSurvey() {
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
    for (uint8_t i = 0; i < 11; ++i) {
      std::vector<uint8_t> pixels;
      for (int at = 0; at < 40 * 30; ++at) pixels.insert(pixels.end(), {uint8_t(i * 25), uint8_t(at / 5), 220, 255});
      std::string png = Pixels::From(40, 30, pixels).ToPng(), file = GalleryFiles::NewFileName("sky");
      Files::Write(GalleryFiles::ImagePath(file), png);
      Files::Write(GalleryFiles::ThumbnailPath(file), png);
    }
    GalleryPopup::Activate(true, true);
    Press("Select");
    Look("gallery_hint");
    player.Tap(FindFirst<GalleryElement>());
    LookAndPress("gallery_selected", "Cancel");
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
    NewGamePopupController::Activate(false);
    Set(FindFirst<NewGamePopupPanel>(true), R"({"_moduleIdentifier": "TestNumbersView"})");
    ApplicationSessionInfo::PlayedDayCount = 1;
    NewGamePopupController::Activate(false);
    LookAndPress("new_game", "Close");
  }
};

TEST_P(ParentLooks, EverythingFitsAndCanBeRead) {
  server.pages[kLogin] = {"{\"token\": \"" + TokenFor(30) + "\"}"};
  server.pages["/questions"] = {kSurveyQuestions};
  Start();
  auto& logins = Assets::Find<ServerInitData>("ServerInitData")->logins;
  logins.insert(logins.end(), {{"Facebook", ""}, {"Email", ""}});
  LocalizationManager::SetActiveLanguage(LocalizationManager::GetLanguageFromName(std::get<0>(GetParam())));
  WalkThroughTheAccount();
  WalkThroughTheSettings();
  WalkThroughTheSurvey();
  WalkThroughTheGallery();
  WalkThroughTheOffers();
}

INSTANTIATE_TEST_SUITE_P(, ParentLooks,
                         testing::Combine(testing::Values("en", "de", "ka", "ar"), testing::Values(720, 1200)));

}  // namespace lumo
