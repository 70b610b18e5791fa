// The developer's panel: `make inspect` lays the scene DebugTools over the app. A release has none of this.
#ifndef NDEBUG

#include "account/rate/rate_popup.h"
#include "account/survey/survey_pop_up.h"
#include "app/editions/transition_popups.h"
#include "engine/ui/dropdown.h"
#include "framework/core/notifications/notification_manager.h"
#include "framework/ui/popups/parental_controller.h"

namespace lumo {

class DebugSetter : public Component {
  FIELDS(Component, Text_Speed, Text_Language, dataLanguageType, minSpeed, maxSpeed, dropdown, _content, _initData)
  METHODS(Component, Trigger_ButtonClick_ShowHide, Trigger_ButtonClick_UpdateCurrentSpeed,
          Trigger_ButtonClick_ChangeLanguage, Trigger_ButtonClick_SwitchGate, Trigger_ButtonClick_NextHandOverState,
          Trigger_ActivateRate, Trigger_ActivateRateInteractive, Trigger_ActivateSurvey,
          Trigger_ButtonClick_TestReceiveNotifications, Trigger_ButtonClick_RegisterNotifications,
          Trigger_ButtonClick_ClearNotifications)

  void OnFirstFrame() override {
    SetCurrentSpeed(minSpeed);
    UpdateLangText();
    LocalizationManager::OnLanguageChangeEvent.Add(this, &DebugSetter::UpdateLangText);
  }
  void Trigger_ButtonClick_ShowHide() { _content->SetActive(!_content->IsActive()); }
  void Trigger_ButtonClick_UpdateCurrentSpeed() { SetCurrentSpeed(_speed < maxSpeed ? _speed + 1 : minSpeed); }
  void Trigger_ButtonClick_ChangeLanguage() {
    size_t index =
        std::ranges::find(dataLanguageType, LocalizationManager::ActiveLanguage()) - dataLanguageType.begin();
    LocalizationManager::SetActiveLanguage(dataLanguageType.at((index + 1) % dataLanguageType.size()));
  }
  void Trigger_ButtonClick_SwitchGate() { ParentalController::SetParentalActiveForDebug(_isGateOn = !_isGateOn); }
  void Trigger_ButtonClick_NextHandOverState() {
    static constexpr const char* states[] = {"HandOverInvite", "HandOverShared", "HandOverWelcome", "HandOverOld",
                                             "HandOverNone"};
    FindFirst<KW1ToPWPopup>(true)->Init();
    KW1ToPWPopup::Activate(Assets::Find<KW1ToPWData>(states[_handOverState++ % std::size(states)]), false);
  }
  void Trigger_ActivateRate() { RatePopup::DebugShow(0); }
  void Trigger_ActivateRateInteractive() { RatePopup::DebugShowInteractive(); }
  void Trigger_ActivateSurvey() { SurveyPopUp::Activate(_initData->surveys.questions, _initData->surveys.answers); }
  void Trigger_ButtonClick_TestReceiveNotifications() { NotificationManager::ReceiveTestNotification(Chosen()); }
  void Trigger_ButtonClick_RegisterNotifications() { NotificationManager::RegisterTestNotification(Chosen()); }
  void Trigger_ButtonClick_ClearNotifications() { NotificationManager::ClearTestNotifications(); }

 private:
  void SetCurrentSpeed(int speed) {
    _speed = speed;
    Time::SetScale(static_cast<float>(speed));
    Text_Speed->text = "Speed  <color=#FF0000FF>" + std::to_string(speed) + "X</color>";
  }
  void UpdateLangText() { Text_Language->text = LocalizationManager::ActiveLanguageName(); }
  const std::string& Chosen() const { return dropdown->options.at(dropdown->value); }

  Ref<Label> Text_Speed, Text_Language;
  std::vector<Ref<LanguageIdentifier>> dataLanguageType;
  int minSpeed = 1, maxSpeed = 3, _speed = 1;
  Ref<Dropdown> dropdown;  // ids of reminders
  Ref<SceneObject> _content;
  Ref<ServerInitData> _initData;
  bool _isGateOn = true;
  size_t _handOverState = 0;
};
REGISTER_TYPE(DebugSetter)

class LogFrameRate : public Component {
  FIELDS(Component, _label)
  void OnFirstFrame() override { _periodEnd = Time::Real() + kPeriod; }
  void OnUpdate() override {
    ++_frames;
    if (!_label || Time::Real() < _periodEnd) return;
    char text[48];
    std::snprintf(text, sizeof text, "%.0f fps\n%.2f ms", _frames / kPeriod, Time::UnscaledDelta() * 1000);
    _label->text = text;
    _frames = 0;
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
