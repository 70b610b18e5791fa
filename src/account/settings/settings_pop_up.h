#pragma once

#include "account/settings/localization_panel.h"
#include "framework/core/application_config.h"
#include "framework/core/server/server_answers.h"
#include "framework/ui/popups/popup_manager.h"

namespace lumo {

class SettingsToggle : public Component {
  FIELDS(Component, GO_CheckMark, Image_ToggleIcon, Image_ToggleIconBack, ToggleActive, ToggleDisabled,
         ToggleActiveBack, ToggleDisabledBack, activeBackColor, disabledBackColor)
  void SetToggleActive(bool flag);

 private:
  Ref<SceneObject> GO_CheckMark;
  Ref<Image> Image_ToggleIcon, Image_ToggleIconBack;
  Ref<Sprite> ToggleActive, ToggleDisabled, ToggleActiveBack, ToggleDisabledBack;
  Color activeBackColor, disabledBackColor;
};

// The parents' page: sound, hand, age and language, and the ways to all else that is theirs.
class SettingsPopUp : public PopUpBase {
  FIELDS(PopUpBase, SC_BackgroundMusic, SC_SoundEffects, SC_HandSide, arrayToggle, GO_PopUpButton, GO_FeedbackButton,
         GO_SurveyButton, GO_ShareButton, GO_MailButton, GO_PrivacyLink, GO_TermsLink, GO_ReportLink, GO_GalleryButton,
         GO_LanguageButton, SC_LocalizationPanel, _configData, _initData, _paintingEdition)
  METHODS(PopUpBase, Trigger_ButtonClick_SoundEffects, Trigger_ButtonClick_BackgroundMusic,
          Trigger_ButtonClick_SetHandSide, Trigger_ButtonClick_SetAgeGroup, Trigger_ButtonClick_OpenMailReport,
          Trigger_ButtonClick_OpenShare, Trigger_ButtonClick_OpenRate, Trigger_ButtonClick_OpenFeedback,
          Trigger_ButtonClick_OpenSurvey, Trigger_ButtonClick_OpenGallery, Trigger_ButtonClick_TermsAndConditions,
          Trigger_ButtonClick_TermsOfUse)
  static inline PerRun<Event<>> SettingPopUpCloseEvent;  // by its close button only
  static inline PerRun<Event<int>> CallBack_AgeGroupChange;
  static void Activate();

  void Show(bool anim) override;
  void Hide(bool anim) override;
  void OnUpdate() override;
  void Trigger_ButtonClick_Close() override;
  Routine DelayClose(float seconds);

  void Trigger_ButtonClick_SoundEffects();
  void Trigger_ButtonClick_BackgroundMusic();
  void Trigger_ButtonClick_SetHandSide();
  void Trigger_ButtonClick_SetAgeGroup(int group);

  void Trigger_ButtonClick_OpenMailReport();
  void Trigger_ButtonClick_OpenShare();
  void Trigger_ButtonClick_OpenRate();
  void Trigger_ButtonClick_OpenFeedback();
  void Trigger_ButtonClick_OpenSurvey();
  void Trigger_ButtonClick_OpenGallery();
  void Trigger_ButtonClick_TermsAndConditions();
  void Trigger_ButtonClick_TermsOfUse();

 private:
  struct Settings {
    bool music = false, effects = false;
    int ageGroup = 0;
    bool handSide = false;
    static Settings Now();
    bool operator==(const Settings&) const = default;
  };
  void ShowSettings();
  void ShowWaysThatLeadSomewhere();
  void ShowGalleryButton();
  void LayOutWays();
  void LogChanges();

  Ref<SettingsToggle> SC_BackgroundMusic, SC_SoundEffects, SC_HandSide;
  std::vector<Ref<SceneObject>> arrayToggle;  // a mark for each age group
  Ref<SceneObject> GO_PopUpButton;            // leads to the rating
  Ref<SceneObject> GO_FeedbackButton, GO_SurveyButton, GO_ShareButton, GO_MailButton, GO_PrivacyLink, GO_TermsLink,
      GO_ReportLink, GO_GalleryButton, GO_LanguageButton;
  Ref<LocalizationPanel> SC_LocalizationPanel;
  Ref<ServerConfigData> _configData;
  Ref<ServerInitData> _initData;
  Ref<ApplicationConfig> _paintingEdition;  // the other one has no game that paints
  Settings _onStart;
};

}  // namespace lumo
