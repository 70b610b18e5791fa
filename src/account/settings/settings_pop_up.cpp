#include "account/settings/settings_pop_up.h"

#include "account/gallery/gallery_files.h"
#include "account/gallery/gallery_popup.h"
#include "account/gallery/image_share_popup.h"
#include "account/rate/feedback_popups.h"
#include "account/rate/rate_popup.h"
#include "account/settings/share_popup.h"
#include "account/survey/survey_pop_up.h"
#include "framework/core/analytics/analytics_manager.h"
#include "framework/core/issue_report.h"
#include "framework/core/manager_app.h"
#include "framework/core/remote/remote_config_manager.h"
#include "framework/core/support_report.h"
#include "framework/ui/audio/audio_manager.h"
#include "framework/ui/audio/manager_sounds.h"

namespace lumo {

REGISTER_TYPE(SettingsToggle)
REGISTER_TYPE(SettingsPopUp)

void SettingsToggle::SetToggleActive(bool flag) {
  GO_CheckMark->SetActive(flag);
  Image_ToggleIcon->sprite = flag ? ToggleActive : ToggleDisabled;
  Image_ToggleIconBack->sprite = flag ? ToggleActiveBack : ToggleDisabledBack;
  Image_ToggleIconBack->color = flag ? activeBackColor : disabledBackColor;
}

SettingsPopUp::Settings SettingsPopUp::Settings::Now() {
  Ref<ApplicationConfig> config = ManagerApp::Config();
  return {ManagerSounds::SoundOnBackgrounds(), ManagerSounds::SoundOnEffects(), config->AgeGroup(), config->HandSide()};
}

void SettingsPopUp::Activate() {
  PopupManager::GetPopup<SettingsPopUp>([](Ref<SettingsPopUp> popup) { popup->Show(true); });
}

void SettingsPopUp::Show(bool anim) {
  SC_LocalizationPanel->Show();
  _onStart = Settings::Now();
  ShowSettings();
  ShowWaysThatLeadSomewhere();
  PopUpBase::Show(anim);
  ManagerSounds::PlayEffect("fx_page15");
}

void SettingsPopUp::ShowSettings() {
  Settings now = Settings::Now();
  SC_BackgroundMusic->SetToggleActive(now.music);
  SC_SoundEffects->SetToggleActive(now.effects);
  SC_HandSide->SetToggleActive(!now.handSide);
  for (size_t i = 0; i < arrayToggle.size(); ++i) arrayToggle[i]->SetActive(static_cast<int>(i) == now.ageGroup);
}

// Without it, the language stands alone beside the switches.
void SettingsPopUp::ShowGalleryButton() {
  const bool hasGallery =
      ManagerApp::Config() == _paintingEdition || !Files::List(GalleryFiles::ThumbnailPath()).empty();
  GO_GalleryButton->SetActive(hasGallery);
  const Vec2 gallery = GO_GalleryButton->Get<RectTransform>()->AnchoredPosition();
  GO_LanguageButton->Get<RectTransform>()->SetAnchoredPosition(gallery + Vec2{0, hasGallery ? 2.0f : 1.0f});
}

void SettingsPopUp::ShowWaysThatLeadSomewhere() {
  ShowGalleryButton();
  // A letter does the same, and can be answered.
  GO_FeedbackButton->SetActive(_configData->isLoaded() && !MailReportSystem::HasAddress());
  GO_SurveyButton->SetActive(_initData->isLoaded() && !_initData->surveys.questions.empty() && !SurveyPopUp::IsDone());
  GO_ShareButton->SetActive(!ManagerApp::Config()->GetAppShareURl().empty());
  GO_MailButton->SetActive(MailReportSystem::HasAddress());
  GO_PrivacyLink->SetActive(!ManagerApp::Config()->GetPrivacyPolicyUrl().empty());
  GO_TermsLink->SetActive(!ManagerApp::Config()->GetTermsOfUseUrl().empty());
  GO_ReportLink->SetActive(Get<IssueReportDataCollector>()->HasAddress());
  LayOutWays();
  bool mayRate = false;
  RemoteConfigManager::TryGetBool("rate_popup_state", mayRate);
  PopupManager::GetPopup<RatePopup>([this, mayRate](Ref<RatePopup>) {
    GO_PopUpButton->SetActive(mayRate && RatePopup::CanShowRateButton);
    LayOutWays();
  });
}

// Those that are shown stand in centred rows below the settings, and the panel is as high as they need.
void SettingsPopUp::LayOutWays() {
  constexpr float width = 19, bareHeight = 9.4f, linksHeight = 0.9f, firstRow = -9.25f;
  constexpr Vec2 step{5.75f, 1.75f};
  std::vector ways{GO_PopUpButton, GO_ShareButton, GO_FeedbackButton, GO_SurveyButton, GO_MailButton};
  std::erase_if(ways, [](auto& way) { return !way->IsActive(); });
  int count = static_cast<int>(ways.size()), rows = (count + 2) / 3, columns = count == 4 ? 2 : 3;
  for (int i = 0; i < count; ++i) {
    int row = i / columns, inRow = std::min(columns, count - row * columns);
    float fromMiddle = static_cast<float>(i % columns) - static_cast<float>(inRow - 1) / 2;
    ways[i]->Get<RectTransform>()->SetAnchoredPosition(
        {fromMiddle * step.x, firstRow - static_cast<float>(row) * step.y});
  }
  bool hasLinks = GO_PrivacyLink->IsActive() || GO_TermsLink->IsActive() || GO_ReportLink->IsActive();
  RectOf(*TR_Content)->SetSize({width, bareHeight + static_cast<float>(rows) * step.y + (hasLinks ? linksHeight : 0)});
}

void SettingsPopUp::Hide(bool anim) {
  LogChanges();
  PopUpBase::Hide(anim);
}

// Such as "-1/2/1/2": a minus marks what was changed.
void SettingsPopUp::LogChanges() {
  Settings now = Settings::Now(), before = std::exchange(_onStart, now);
  if (now == before) return;
  auto part = [](int value, int earlier) { return (value == earlier ? "" : "-") + std::to_string(value + 1); };
  AnalyticsManager::LogEvent("exit_settings", "state",
                             part(now.music, before.music) + "/" + part(now.effects, before.effects) + "/" +
                                 part(now.ageGroup, before.ageGroup) + "/" + part(now.handSide, before.handSide));
}

void SettingsPopUp::Trigger_ButtonClick_Close() {
  SettingPopUpCloseEvent.Raise();
  ManagerSounds::PlayEffect("fx_page17");
  Hide(true);
}

Routine SettingsPopUp::DelayClose(float seconds) {
  co_await Seconds(seconds);
  Hide(true);
}

void SettingsPopUp::Trigger_ButtonClick_SoundEffects() {
  ManagerSounds::PlayEffect("fx_page17");
  ManagerSounds::SetSoundOnEffects(!ManagerSounds::SoundOnEffects());
  AudioManager::SetSoundOnEffects(!AudioManager::SoundOnEffects());
  ShowSettings();
}

void SettingsPopUp::Trigger_ButtonClick_BackgroundMusic() {
  ManagerSounds::PlayEffect("fx_page17");
  ManagerSounds::SetSoundOnBackgrounds(!ManagerSounds::SoundOnBackgrounds());
  AudioManager::SetSoundOnBackgrounds(!AudioManager::SoundOnBackgrounds());
  ShowSettings();
}

void SettingsPopUp::Trigger_ButtonClick_SetHandSide() {
  ManagerSounds::PlayEffect("fx_page17");
  ManagerApp::Config()->SetHandSide(!ManagerApp::Config()->HandSide());
  ShowSettings();
}

void SettingsPopUp::Trigger_ButtonClick_SetAgeGroup(int group) {
  ManagerSounds::PlayEffect("fx_page17");
  CallBack_AgeGroupChange.Raise(group);
  ManagerApp::Config()->SetAgeGroup(group);
  ShowSettings();
}

void SettingsPopUp::Trigger_ButtonClick_OpenMailReport() { MailReportSystem::SendReport(); }

void SettingsPopUp::Trigger_ButtonClick_OpenShare() {
  Hide(false);
  SharePopup::Activate("settings");
}

void SettingsPopUp::Trigger_ButtonClick_OpenRate() {
  Hide(false);
  RatePopup::Activate(ActivationType::MANUAL, "settings");
}

template <class T>
static bool IsSeen() {
  auto* made = PopupManager::TryGetActivePopup(typeid(T));
  return made && made->PopupInstance->object->IsActive();
}

// It waits behind the pages below: closing one leads back here, and not to the child's games.
void SettingsPopUp::OnUpdate() {
  const bool waits =
      IsSeen<PopUp_Report>() || IsSeen<SurveyPopUp>() || IsSeen<GalleryPopup>() || IsSeen<ImageSharePopup>();
  Image_Back->SetActive(!waits);
  TR_Content->SetActive(!waits);
  if (GO_SurveyButton->IsActive() && SurveyPopUp::IsDone()) ShowWaysThatLeadSomewhere();
}

void SettingsPopUp::Trigger_ButtonClick_OpenFeedback() { PopUp_Report::Activate(); }

void SettingsPopUp::Trigger_ButtonClick_OpenSurvey() {
  SurveyPopUp::Activate(_initData->surveys.questions, _initData->surveys.answers);
}

void SettingsPopUp::Trigger_ButtonClick_OpenGallery() { GalleryPopup::Activate(true, true); }

void SettingsPopUp::Trigger_ButtonClick_TermsAndConditions() {
  ManagerSounds::PlayEffect("fx_page17");
  DeviceServices::OpenUrl(ManagerApp::Config()->GetPrivacyPolicyUrl());
}

void SettingsPopUp::Trigger_ButtonClick_TermsOfUse() {
  ManagerSounds::PlayEffect("fx_page17");
  DeviceServices::OpenUrl(ManagerApp::Config()->GetTermsOfUseUrl());
}

}  // namespace lumo
