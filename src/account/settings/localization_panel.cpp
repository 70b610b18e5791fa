#include "account/settings/localization_panel.h"

#include "framework/core/analytics/analytics_manager.h"
#include "framework/ui/audio/manager_sounds.h"
#include "framework/ui/buttons/button_scale.h"
#include "framework/ui/popups/loader.h"

namespace lumo {

REGISTER_TYPE(LocalizePopUpElement)
REGISTER_TYPE(LocalizationPanel)

void LocalizePopUpElement::SetLanguage(const Ref<LanguageIdentifier>& language) {
  localLanguageType = language;
  Image_Icon->sprite = language->LanguageIcon();
  Text_Name->text = Texts::LanguageName(language->LanguageName());
}

void LocalizationPanel::OnWake() {
  for (auto& element : arrayChecks) {
    element->SetLanguage(element->localLanguageType);
    element->Get<ButtonScale>()->onClick.Set(this, [this, element] { Trigger_ButtonClick_SwitchLanguage(*element); });
  }
}

void LocalizationPanel::Show() {
  SC_ActiveElement->SetLanguage(LocalizationManager::ActiveLanguage());
  SetListOpen(false);
}

void LocalizationPanel::SetListOpen(bool isOpen) {
  GO_LanguageSwitchOpen->SetActive(isOpen);
  GO_LanguageSwitchClose->SetActive(!isOpen);
}

void LocalizationPanel::Trigger_ButtonClick_OpenLocalizationPanel() {
  ManagerSounds::PlayEffect("fx_page14");
  for (auto& element : arrayChecks) {
    bool isActive = element->localLanguageType == LocalizationManager::ActiveLanguage();
    if (isActive) element->transform->SetSiblingIndex(0);
    element->SetCheckMarkActive(isActive);
  }
  SetListOpen(true);
}

void LocalizationPanel::Trigger_ButtonClick_SwitchLanguage(const LocalizePopUpElement& localizePopUpElement) {
  constexpr float seconds = 0.6f;  // the voices are there before, but a shorter word would be a flash
  ManagerSounds::PlayEffect("fx_page14");
  LocalizationManager::SetActiveLanguage(localizePopUpElement.localLanguageType);
  AnalyticsManager::SetProperty("User_Lang", LocalizationManager::ActiveLanguageName());
  AnalyticsManager::LogEvent("Lang_Change", "lang", LocalizationManager::ActiveLanguageName());
  Show();
  Loader::Show("TEXT_CHANGE_LANGUAGE", seconds);
}

}  // namespace lumo
