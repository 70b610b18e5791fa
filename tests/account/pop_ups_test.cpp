#include "account/gallery/gallery_files.h"
#include "account/promotion/community_popup.h"
#include "account/promotion/geo_promotion_popup.h"
#include "account/promotion/new_game_popup.h"
#include "account/promotion/other_apps.h"
#include "account/promotion/pop_up_alert.h"
#include "account/rate/feedback_popups.h"
#include "account/rate/rate_popup.h"
#include "account/settings/settings_pop_up.h"
#include "account/settings/share_popup.h"
#include "framework/core/application_session_info.h"
#include "framework/ui/audio/audio_manager.h"
#include "framework/ui/audio/manager_sounds.h"
#include "parent.h"
#include "trouble.h"

namespace lumo {

using testing::Contains;
using testing::HasSubstr;
using testing::IsSupersetOf;
using testing::StartsWith;

class ParentPopUps : public testing::Test, protected Parent {};

// What a scene's button does that names it.
template <class T>
static void CallFromScene(const Ref<T>& target, const char* method, const std::string& constant) {
  TypeInfo::Of(*target)->FindMethod(method)->call(&*target, Data::Parse(constant));
}

TEST_F(ParentPopUps, SettingsChangeAndTellWhatChanged) {
  StartWithoutServer();
  int closed = 0;
  SettingsPopUp::SettingPopUpCloseEvent.Add([&] { ++closed; });
  SettingsPopUp::Activate();
  EXPECT_FALSE(FindObject("Feedback") || FindObject("Survey")) << "they need a server";
  for (auto button : {"Age 3", "Age 1", "Close"}) Press(button);
  SettingsPopUp::Activate();
  for (auto button : {"Music", "Age 3", "Hand", "Share"}) Press(button);
  EXPECT_FALSE(ManagerSounds::SoundOnBackgrounds() || AudioManager::SoundOnBackgrounds());
  EXPECT_TRUE(ManagerSounds::SoundOnEffects() && FindFirst<SharePopup>());
  EXPECT_EQ(closed, 1);
  EXPECT_THAT(Events(), Contains(StartsWith("exit_settings")).Times(1));
  EXPECT_THAT(Events(), Contains("exit_settings -1/2/-3/-1"));
}

TEST_F(ParentPopUps, TheLanguageChangesAtOnce) {
  StartWithoutServer();
  SettingsPopUp::Activate();
  Press("ActiveLanguage");
  Press("German");
  EXPECT_TRUE(FindObject("Holder")) << "the overlay stays long enough to be read";
  player.Wait(0.7f);
  EXPECT_TRUE(Sees("Einstellungen") && Sees("Deutsch") && !Sees("English"));
  Press("Close");
  EXPECT_FALSE(FindFirst<SettingsPopUp>()) << "no overlay is left";
  SettingsPopUp::Activate();
  auto settings = FindFirst<SettingsPopUp>();
  settings->StartRoutine(settings->DelayClose(2));
  player.Wait(1.5f);
  EXPECT_TRUE(FindFirst<SettingsPopUp>());
  player.Wait(1);
  EXPECT_FALSE(FindFirst<SettingsPopUp>());
  EXPECT_THAT(Events(), Contains("Lang_Change de"));
}

TEST_F(ParentPopUps, TheFirstRatingStaysInTheAppAndLaterOnesGoToTheStore) {
  StartWithoutServer();
  RatePopup::Activate(ActivationType::NOTIFICATION, "notification");
  Press("Submit");
  EXPECT_TRUE(FindObject("WithStars")) << "no star yet";
  Press("Star 4");
  Press("Submit");
  EXPECT_EQ(Kept("device/reviews.json"), "") << "a reminder opened it, so the gate comes first";
  PassTheGate();
  EXPECT_NE(Kept("device/reviews.json"), "");
  EXPECT_EQ(OpenedPages(), "");
  RatePopup::Activate(ActivationType::MANUAL, "lobby");
  Press("Submit");
  EXPECT_THAT(OpenedPages(), HasSubstr("com.lumo."));
  EXPECT_THAT(Events(),
              IsSupersetOf({"show_rate_auto notification", "rate 4", "good_rate", "click_rate_manual lobby"}));
}

TEST_F(ParentPopUps, AfterSharingItMayAskAndABadRatingLeadsToTheSupport) {
  Preferences::SetInt("GameLaunchCount", 2);
  StartWithoutServer();
  SharePopup::Activate("lobby");
  Press("Share_link");
  EXPECT_NE(Kept("device/shares.json"), "");
  LeaveAndComeBack();
  for (auto button : {"Star 3", "Submit", "Submit"}) Press(button);
  EXPECT_THAT(OpenedPages(), HasSubstr("mailto:"));
  EXPECT_EQ(Kept("device/reviews.json"), "");
  EXPECT_THAT(Events(), IsSupersetOf({"click_share link lobby", "bad_rate"}));

  RatePopup::Activate(ActivationType::AUTO, "auto");
  EXPECT_FALSE(FindFirst<RatePopup>()) << "too soon";
  FindFirst<RatePopup>(true)->Init();  // as at the next start
  RatePopup::Activate(ActivationType::MANUAL, "lobby");
  EXPECT_FALSE(FindFirst<RatePopup>());
}

TEST_F(ParentPopUps, AnEditionWithoutPaintingHasAGalleryOnlyForPicturesItBrought) {
  ApplicationConfigProvider::DefaultInstance()->SetActiveApplicationConfig(
      Assets::Find<ApplicationConfig>("MiniGamesEdition"));
  StartWithoutServer();
  SettingsPopUp::Activate();
  EXPECT_FALSE(FindObject("Gallery"));
  const float besideTheSwitches = FindObject("Music")->transform->Position().y;
  EXPECT_NEAR(FindObject("ActiveLanguage")->transform->Position().y, besideTheSwitches, 1);
  Files::Write(GalleryFiles::ThumbnailPath("cat.png"), "");
  SettingsPopUp::Activate();
  EXPECT_TRUE(FindObject("Gallery"));
}

TEST_F(ParentPopUps, ALetterThatAReminderAsksForWaitsBehindTheGate) {
  StartWithoutServer();
  PopUp_ThankAndReport::Activate(true);
  Press("Submit");
  EXPECT_EQ(OpenedPages(), "");
  PassTheGate();
  EXPECT_THAT(OpenedPages(), HasSubstr("mailto:"));
}

TEST_F(ParentPopUps, FeedbackIsSentAndTheFormIsGoneAtOnce) {
  const std::string path = "/api/v1/grand-voyage/app/feedback";
  server.pages[path] = {"thanks"};
  Start();
  SettingsPopUp::Activate();
  EXPECT_FALSE(FindObject("Feedback")) << "a letter to the support can be answered";
  Press("Close");
  Set(MailReportSystem::Instance(), R"({"_supportAddress": ""})");
  SettingsPopUp::Activate();
  Press("Feedback");
  Press("Submit");
  Type("Words", "ბევრი");
  SubmitTyped();
  TypeText("\"cats\"");
  EXPECT_TRUE(Sees("Character limit: 12/1024"));
  Press("Submit");
  EXPECT_FALSE(FindFirst<PopUp_Report>());
  ASSERT_EQ(RequestsTo(path).size(), 1u);
  EXPECT_EQ(Data::Parse(server.requests.back().body).ToText(), R"({"langId":0,"text":"ბევრი\n\"cats\""})");
  EXPECT_TRUE(FindFirst<SettingsPopUp>()) << "back where it was opened";

  PopUp_Report::Activate();
  EXPECT_TRUE(Sees("Character limit: 12/1024")) << "what was typed is still there";
  Type("Words", std::string(2000, 'x'));
  EXPECT_TRUE(Sees("Character limit: 1024/1024") && player.Heard("fx_wrong7"));
}

class FeedbackTrouble : public ParentPopUps, public testing::WithParamInterface<Trouble> {};

TEST_P(FeedbackTrouble, WhatDidNotArriveStaysInTheFormToBeSentAgain) {
  const std::string path = "/api/v1/grand-voyage/app/feedback";
  const bool isTaken = GetParam().mood == MoodyServer::kBroken;  // only the status counts
  Start();
  GetParam().Befall(server, path, "{}");
  PopUp_Report::Activate();
  Type("Words", "More cats");
  Press("Submit");
  EXPECT_FALSE(FindFirst<PopUp_Report>());
  EXPECT_FALSE(FindFirst<PopUp_Alert>()) << "it would come much later, over a child's game";
  PopUp_Report::Activate();
  EXPECT_TRUE(Sees("More cats"));
  EXPECT_THAT(player.errors, Contains(HasSubstr(path)).Times(isTaken ? 0 : 1));
}

INSTANTIATE_TEST_SUITE_P(, FeedbackTrouble, testing::ValuesIn(kTroubles), testing::PrintToStringParamName());

TEST_F(ParentPopUps, EachModuleIsSuggestedOnceFromTheSecondDayOn) {
  StartWithoutServer();
  std::vector<std::string> answers;
  NewGamePopupController::PopUpHideEvent.Add(
      [&](bool isTaken, Ref<ModuleViewData> module) { answers.push_back(isTaken ? module->name : "none"); });
  NewGamePopupController::Activate(false);
  auto panels = FindAll<NewGamePopupPanel>(true);
  for (auto& panel : panels) Set(panel, R"({"_moduleIdentifier": "NoSuchModule"})");
  Set(panels.at(0), R"({"_moduleIdentifier": "TestNumbersView"})");
  ApplicationSessionInfo::PlayedDayCount = 1;
  NewGamePopupController::Activate(false);
  Press("Play");
  NewGamePopupController::Activate(false);
  EXPECT_THAT(answers, testing::ElementsAre("none", "TestNumbersView", "none"));
  EXPECT_FALSE(panels[0]->CanOpenPopUp());
}

TEST_F(ParentPopUps, TheCommunityAsksUntilTheParentWentThere) {
  StartWithoutServer();
  CommunityPopup::Activate();
  Press("Close");
  EXPECT_TRUE(CommunityPopup::CanShowCommunityPopup());
  CommunityPopup::Activate();
  Press("Join");
  Press("Join");
  LeaveAndComeBack();
  EXPECT_THAT(Events(), Contains(StartsWith("fb_join_link_opened")).Times(1));
  EXPECT_FALSE(CommunityPopup::CanShowCommunityPopup() || FindFirst<CommunityPopup>());
}

TEST_F(ParentPopUps, APromotionThatOpenedByItselfLeadsThroughTheGate) {
  StartWithoutServer();
  int ended = 0;
  GeoPromotionPopup::Activate(true, true);
  GeoPromotionPopup::GeoPromotionEndsEvent = [&] { ++ended; };
  Press("Careers");
  EXPECT_EQ(OpenedPages(), "");
  PassTheGate();
  GeoPromotionPopup::Activate(true, false);
  Press("TellUs");
  EXPECT_THAT(OpenedPages(), testing::AllOf(HasSubstr("careers"), HasSubstr("messages")));
  EXPECT_EQ(ended, 1);
}

TEST_F(ParentPopUps, OtherAppsComeUninstalledFirstAndNeedTheNetwork) {
  StartWithoutServer();
  Files::Write("device/installed_apps.json", R"(["com.two"])");
  auto banner = Copy(FindTemplate("PopUp_OthersBanner"), FindObject("Corner")->transform)->Get<PopUp_OthersBanner>();
  CallFromScene(banner, "Activate", R"({"arrayDataOtherApp": [{"id_android": "com.one"}, {"id_android": "com.two"},
                                        {"id_android": "com.three"}], "popupID": "rate"})");
  EXPECT_FALSE(FindObject("App 4"));
  Press("App 2");
  Device::PretendOffline(true);
  Press("App 1");
  EXPECT_EQ(Data::Parse(OpenedPages()).ToText(), R"(["market://details?id=com.three"])");

  player.Wait(4);
  PopUp_Alert::Activate("TEXT_NO_INTERNET_CONNECTION");
  player.Wait(5.5f);
  EXPECT_TRUE(Sees("No internet connection")) << "its six seconds began anew";
  FindFirst<PopUp_Alert>()->SetMessage("TEXT_SAVE");
  EXPECT_TRUE(Sees("TEXT_SAVE")) << "as it stands, and without more time";
  player.Wait(1);
  EXPECT_FALSE(FindFirst<PopUp_Alert>());
}

TEST_F(ParentPopUps, ALobbysBannerComesDownOnlyWithAPicture) {
  StartWithoutServer();
  auto banner = Copy(FindTemplate("OthersButton"))->Get<OthersButton>();
  banner->Activate(true);
  EXPECT_FALSE(FindFirst<OthersButton>());
  CallFromScene(banner, "SetSprite", R"("teddy")");
  banner->Activate(true);
  Ref<SpriteRenderer> picture = banner->GetInChildren<SpriteRenderer>();
  EXPECT_GT(picture->WorldBounds().Min().y, banner->Position().y);
  player.Wait(0.4f);
  EXPECT_NEAR(picture->WorldBounds().Max().y, banner->Position().y, 0.01f);
  banner->Hide(true);
  player.Wait(0.4f);
  EXPECT_FALSE(FindFirst<OthersButton>());
  CallFromScene(banner, "AddAnimatedBanner", R"("LaughingSun")");
  banner->Activate(false);
  EXPECT_TRUE(FindObject("Face"));
  EXPECT_FALSE(picture->object->IsActiveInHierarchy());
}

}  // namespace lumo
