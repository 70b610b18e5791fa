#pragma once

#include "framework/core/localization_manager.h"

namespace lumo {

// A language's button: its flag, and its name as its speakers write it.
class LocalizePopUpElement : public Component {
  FIELDS(Component, Image_Icon, Text_Name, localLanguageType, checkMarkImage)
  Ref<LanguageIdentifier> localLanguageType;
  void SetLanguage(const Ref<LanguageIdentifier>& language);
  void SetCheckMarkActive(bool flag) { checkMarkImage->SetActive(flag); }

 private:
  Ref<Image> Image_Icon;
  Ref<Label> Text_Name;
  Ref<SceneObject> checkMarkImage;
};

// Shows the language in force; a tap opens the list of all.
class LocalizationPanel : public Component {
  FIELDS(Component, arrayChecks, SC_ActiveElement, GO_LanguageSwitchOpen, GO_LanguageSwitchClose)
  METHODS(Component, Show, Trigger_ButtonClick_OpenLocalizationPanel)
  void Show();
  void Trigger_ButtonClick_OpenLocalizationPanel();

  void OnWake() override;

 private:
  void Trigger_ButtonClick_SwitchLanguage(const LocalizePopUpElement& localizePopUpElement);
  void SetListOpen(bool isOpen);

  std::vector<Ref<LocalizePopUpElement>> arrayChecks;
  Ref<LocalizePopUpElement> SC_ActiveElement;
  Ref<SceneObject> GO_LanguageSwitchOpen, GO_LanguageSwitchClose;
};

}  // namespace lumo
