#include "account/sign_in/sign_panels.h"

#include "framework/core/localization_manager.h"
#include "framework/ui/text/text_formatting.h"

namespace lumo {

REGISTER_TYPE(SignButton)
REGISTER_TYPE(ManualRegistrationPanel)
REGISTER_TYPE(SignPanelBehaviour)

UserCredential ManualRegistrationPanel::Credential() const {
  return {_emailInputField->text, _hasPasswordField ? _passwordInputField->text : "", _hasPasswordField};
}

void ManualRegistrationPanel::ResetFields() {
  _emailInputField->SetText("");
  if (_hasPasswordField) _passwordInputField->SetText("");
  ClearError();
}

void ManualRegistrationPanel::OnFieldChange() {
  ClearError();
  CheckButtonActiveState();
}

// A button that looks inactive can still be pressed: then the form says what is missing.
void ManualRegistrationPanel::CheckButtonActiveState() {
  (_hasPasswordField ? _signInButtonSkinChanger : _nextButtonSkinChanger)->SetActiveState(Credential().IsValid());
}

void ManualRegistrationPanel::OnNextButtonClick() {
  MarkWhatIsMissing();
  OnNextButtonClickEvent(Credential());
}

void ManualRegistrationPanel::OnSignInButtonClick() {
  MarkWhatIsMissing();
  OnSignInButtonClickEvent(Credential());
}

void ManualRegistrationPanel::MarkWhatIsMissing() {
  UserCredential credential = Credential();
  if (credential.IsValid()) return ClearError();
  ShowError(GetFieldErrorString(), !credential.IsEmailValid(), !credential.IsPasswordValid());
}

std::string ManualRegistrationPanel::GetFieldErrorString() const {
  std::string text;
  return LocalizationManager::TryGetTranslation(_errorFieldKey, text) ? text : "The field is required";
}

void ManualRegistrationPanel::DisplayError() {
  auto [email, password, general] = _manualSignInPostDataSO->Errors();
  if (!email.empty()) return ShowError(email, true, false);
  if (!password.empty()) return ShowError(password, false, true);
  if (!general.empty()) return ShowError(general, true, true);
  Log::Warning("ManualRegistrationPanel: DisplayError: No error to display");
  ClearError();
}

void ManualRegistrationPanel::ShowError(const std::string& text, bool inEmail, bool inPassword) {
  _errorText->SetActive(!text.empty());
  SetForeignText(_errorText, text);
  auto mark = [this](const Ref<InputField>& field, bool isWrong) {
    field->Get<Image>()->sprite = isWrong ? _errorInputFieldSprite : _defaultInputFieldSprite;
  };
  mark(_emailInputField, inEmail);
  if (_hasPasswordField) mark(_passwordInputField, inPassword);
}

void SignPanelBehaviour::OnWake() {
  for (auto& button : _signInButtonList)
    button->OnClick().Set(this, [this, button] { OnSignInButtonClickEvent(button->transform, button->provider()); });
  _exitButton->onClick.Set(this, [this] { OnExitButtonClickEvent(); });
  _switchPanelsButton->onClick.Set(this, [this] { OnSwitchPanelButtonClickEvent(); });
}

void SignPanelBehaviour::Show(bool resetPanel) {
  SetActive(true);
  if (resetPanel) _manualRegistrationPanel->ResetFields();
}

void SignPanelBehaviour::UpdateSingInView() {
  auto& logins = _registrationInitDataSO->logins;
  if (logins.empty())
    return Log::Warning("Autorithation Url List is empty, not provided from server, Sign in button should be disabled");
  for (auto& button : _signInButtonList)
    button->SetActive(std::ranges::find(logins, EnumName(button->provider()), &Login::provider) != logins.end());
  _switchPanelsButton->SetActive(true);
}

void SignPanelBehaviour::SortSignInButtonsInHierarchy(Provider provider) {
  auto button = std::ranges::find(_signInButtonList, provider, [](auto& each) { return each->provider(); });
  if (button != _signInButtonList.end()) (*button)->transform->SetSiblingIndex(0);
}

void SignPanelBehaviour::SetLoaderActive(bool value) {
  _loaderGO->SetActive(value);
  for (auto& part : {_registrationPromptGO, _buttonContainerGO, _orTextGO}) part->SetActive(!value);
  _switchPanelsButton->SetActive(!value);
  _manualRegistrationPanel->SetActive(!value);
  for (auto& button : _signInButtonList) button->SetActive(false);
  if (!value) UpdateSingInView();
}

}  // namespace lumo
