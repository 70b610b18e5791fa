#pragma once

#include "account/sign_in/sign_in_requests.h"
#include "account/sign_in/user_data.h"
#include "framework/core/server/server_answers.h"
#include "framework/ui/buttons/button_scale.h"

// The two panels for signing in and signing up. They only tell what was pressed.

namespace lumo {

class SignButton : public Component {
  FIELDS(Component, _providerName, _buttonScale)
  Provider provider() const { return _providerName; }
  Event<>& OnClick() { return _buttonScale->onClick; }

 private:
  Provider _providerName = Provider::Unknown;
  Ref<ButtonScale> _buttonScale;
};

// The e-mail form: with a password it signs in, without one it leads on to a new account.
class ManualRegistrationPanel : public Component {
  FIELDS(Component, _manualSignInPostDataSO, _hasPasswordField, _errorText, _emailInputField, _passwordInputField,
         _defaultInputFieldSprite, _errorInputFieldSprite, _nextButtonSkinChanger, _signInButtonSkinChanger,
         _errorFieldKey)
  METHODS(Component, OnNextButtonClick, OnSignInButtonClick, OnForgetPasswordButtonClick, OnFieldChange,
          OnAddressSubmit)
  Callback<UserCredential> OnNextButtonClickEvent, OnSignInButtonClickEvent, OnForgetPasswordButtonClickEvent;

  void ResetFields();
  void DisplayError();  // why the server refused

  void OnNextButtonClick();
  void OnSignInButtonClick();
  void OnForgetPasswordButtonClick() { OnForgetPasswordButtonClickEvent(Credential()); }
  void OnFieldChange();
  void OnAddressSubmit() { _passwordInputField->text.empty() ? _passwordInputField->Focus() : OnSignInButtonClick(); }
  void OnEnable() override { CheckButtonActiveState(); }

 private:
  UserCredential Credential() const;
  void CheckButtonActiveState();
  void MarkWhatIsMissing();
  std::string GetFieldErrorString() const;
  void ShowError(const std::string& text, bool inEmail, bool inPassword);
  void ClearError() { ShowError("", false, false); }

  Ref<ManualSignInPostDataSO> _manualSignInPostDataSO;
  bool _hasPasswordField = false;
  Ref<Label> _errorText;
  Ref<InputField> _emailInputField, _passwordInputField;
  Ref<Sprite> _defaultInputFieldSprite, _errorInputFieldSprite;
  Ref<ButtonSkinChanger> _nextButtonSkinChanger, _signInButtonSkinChanger;  // a form has one of the two
  std::string _errorFieldKey = "TEXT_THE_FIELD_IS_REQUIRED";
};

class SignPanelBehaviour : public Component {
  FIELDS(Component, _panelName, _panelPopupName, _manualRegistrationPanel, _buttonContainerGO, _orTextGO, _loaderGO,
         _registrationPromptGO, _signInButtonList, _exitButton, _switchPanelsButton, _registrationInitDataSO)
  Callback<> OnExitButtonClickEvent, OnSwitchPanelButtonClickEvent;
  Callback<Ref<Transform>, Provider> OnSignInButtonClickEvent;

  lumo::ManualRegistrationPanel& ManualRegistrationPanel() const { return *_manualRegistrationPanel; }
  const std::string& PanelName() const { return _panelName; }  // as analytics know it
  const std::string& PanelPopupName() const { return _panelPopupName; }

  void Show(bool resetPanel);
  void Hide() { SetActive(false); }
  void UpdateSingInView();  // offers the providers that the server lists
  void SetLoaderActive(bool value);
  void SortSignInButtonsInHierarchy(Provider provider);  // its button comes first
  void OnWake() override;

 private:
  std::string _panelName, _panelPopupName;
  Ref<lumo::ManualRegistrationPanel> _manualRegistrationPanel;
  Ref<SceneObject> _buttonContainerGO, _orTextGO, _loaderGO, _registrationPromptGO;
  std::vector<Ref<SignButton>> _signInButtonList;
  Ref<ButtonScale> _exitButton;
  Ref<Button> _switchPanelsButton;
  Ref<ServerInitData> _registrationInitDataSO;
};

}  // namespace lumo
