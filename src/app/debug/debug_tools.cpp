// The developer's panel: `make inspect` lays the scene DebugTools over the app. A release has none of this.
#ifndef NDEBUG

#include "account/rate/rate_popup.h"
#include "account/survey/survey_pop_up.h"
#include "app/editions/transition_popups.h"
#include "app/reminders/reminders.h"
#include "engine/ui/dropdown.h"
#include "framework/ui/popups/parental_controller.h"
#include "framework/ui/text/text_formatting.h"

namespace lumo {

// Holds the panel's controls for speed, language, the parental gate, pop-ups and reminders. The
// buttons hand on to each feature's own entry point, so what they show is the app's real
// behaviour. Kept here are just the current speed, the position in the language list and the count
// of hand-over clicks.
class DebugSetter : public Component {
  FIELDS(Component, Text_Speed, Text_Language, Image_Language, dataLanguageType, minSpeed, maxSpeed, speedColor,
         dropdown, _content, _initData)
  METHODS(Component, Trigger_ButtonClick_ShowHide, Trigger_ButtonClick_UpdateCurrentSpeed,
          Trigger_ButtonClick_ChangeLanguage, OnValueChange, Trigger_ButtonClick_NextHandOverState,
          ResetKW1ToPWPopupState, Trigger_ActivateRate, Trigger_ActivateRateInteractive, Trigger_ActivateSurvey,
          Trigger_ButtonClick_TestReceiveNotifications, Trigger_ButtonClick_RegisterNotifications,
          Trigger_ButtonClick_ClearNotifications, Trigger_ButtonClick_LoyalStart, Trigger_ButtonClick_ReviewStart)

  void OnFirstFrame() override {
    SetCurrentSpeed(minSpeed);
    // Called once directly, since the event added next tells only of later changes.
    SetCurrentLanguage();
    LocalizationManager::OnLanguageChangeEvent.Add(this, &DebugSetter::SetCurrentLanguage);
  }
  void Trigger_ButtonClick_ShowHide() { _content->SetActive(!_content->IsActive()); }
  // Goes up by one and starts over after maxSpeed: with 1 and 3 as limits, the clicks give 2, 3,
  // 1.
  void Trigger_ButtonClick_UpdateCurrentSpeed() { SetCurrentSpeed(_speed < maxSpeed ? _speed + 1 : minSpeed); }
  // Takes the entry after the current one and wraps: with 3 languages, index 2 leads to (2 + 1) %
  // 3 = 0. Text and icon are not set here but follow through the language event.
  void Trigger_ButtonClick_ChangeLanguage() {
    LocalizationManager::SetActiveLanguage(dataLanguageType.at((_languageIndex + 1) % dataLanguageType.size()));
  }
  void OnValueChange(bool isGateOn) { ParentalController::SetParentalActiveForDebug(isGateOn); }
  void Trigger_ButtonClick_NextHandOverState() {
    static constexpr const char* states[] = {"HandOverInvite", "HandOverShared", "HandOverWelcome", "HandOverOld",
                                             "HandOverNone"};
    // The counter grows with each click and the remainder picks the asset: the first five clicks
    // go through the list, the sixth begins it again.
    ActivateKW1ToPWPopup(Assets::Find<KW1ToPWData>(states[_handOverState++ % std::size(states)]));
  }
  void ActivateKW1ToPWPopup(const Ref<KW1ToPWData>& data) {
    FindFirst<KW1ToPWPopup>(true)->Init();  // the toddler edition never does
    KW1ToPWPopup::Activate(data, false);
  }
  // Reaches the stored flag by its key alone, so the key has to stay the same as where the flag is
  // used.
  void ResetKW1ToPWPopupState() { PersistentBoolean("isKW1PopupUsed", false).SetValue(false); }
  void Trigger_ActivateRate(int index) { RatePopup::DebugShow(index); }
  void Trigger_ActivateRateInteractive() { RatePopup::DebugShowInteractive(); }
  // Shows nothing while the survey is open or once it was sent, because SurveyPopUp checks both
  // itself.
  void Trigger_ActivateSurvey() { SurveyPopUp::Activate(_initData->surveys.questions, _initData->surveys.answers); }
  void Trigger_ButtonClick_TestReceiveNotifications() { NotificationManager::ReceiveTestNotification(Chosen()); }
  void Trigger_ButtonClick_RegisterNotifications() { NotificationManager::RegisterTestNotification(Chosen()); }
  void Trigger_ButtonClick_ClearNotifications() { NotificationManager::ClearTestNotifications(); }
  void Trigger_ButtonClick_LoyalStart() { LoyalUserNotification::OnGameStarts(); }
  void Trigger_ButtonClick_ReviewStart() { UserReviewNotification::OnGameStarts(); }

 private:
  // Changes the field, the time scale and the label together, so the panel shows the speed that
  // was set last.
  void SetCurrentSpeed(int speed) {
    _speed = speed;
    Time::SetScale(static_cast<float>(speed));
    Text_Speed->text = "Speed  " + RichTextFormatterUtility::WrapInColorString(std::to_string(speed) + "X", speedColor);
  }
  void SetCurrentLanguage() {
    // Looked up anew on each change, so the index is also right when the language was changed
    // outside this panel.
    _languageIndex =
        std::ranges::find(dataLanguageType, LocalizationManager::ActiveLanguage()) - dataLanguageType.begin();
    UpdateLangText();
  }
  void UpdateLangText() {
    Text_Language->text = LocalizationManager::ActiveLanguageName();
    Image_Language->sprite = LocalizationManager::ActiveLanguage()->LanguageIcon();
  }
  // The option's text itself is the id, so the options must be spelled exactly like the ids. at()
  // throws if the chosen index has no option.
  const std::string& Chosen() const { return dropdown->options.at(dropdown->value); }

  Ref<Label> Text_Speed, Text_Language;
  Ref<Image> Image_Language;
  std::vector<Ref<LanguageIdentifier>> dataLanguageType;
  int minSpeed = 1, maxSpeed = 3, _speed = 1;
  Color speedColor{1, 0, 0, 1};
  Ref<Dropdown> dropdown;  // ids of reminders
  Ref<SceneObject> _content;
  Ref<ServerInitData> _initData;
  size_t _languageIndex = 0, _handOverState = 0;
};
REGISTER_TYPE(DebugSetter)

class LogFrameRate : public Component {
  FIELDS(Component, _label)
  void OnFirstFrame() override { _periodEnd = Time::Real() + kPeriod; }
  void OnUpdate() override {
    ++_frames;
    // The frame is counted before this check, so the one that ends the period is included.
    if (!_label || Time::Real() < _periodEnd) return;
    char text[48];
    // The rate is an average over the period, the time that of the latest frame alone: 30 frames
    // in 0.5 s give 60 fps, and a delta of 0.02 s gives 20.00 ms.
    std::snprintf(text, sizeof text, "%.0f fps\n%.2f ms", _frames / kPeriod, Time::UnscaledDelta() * 1000);
    _label->text = text;
    _frames = 0;
    // Counts from now, not from the old end, so a long frame isn't followed by periods that are
    // already over.
    _periodEnd = Time::Real() + kPeriod;
  }

 private:
  static constexpr double kPeriod = 0.5;
  Ref<Label> _label;
  double _periodEnd = 0;
  int _frames = 0;
};
REGISTER_TYPE(LogFrameRate)

}  // namespace lumo

#endif
