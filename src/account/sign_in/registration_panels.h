#pragma once

#include "account/sign_in/registration_events.h"
#include "account/sign_in/sign_panels.h"
#include "framework/ui/text/text_formatting.h"

// The three contents of the account pop-up.

namespace lumo {

class PopUp_Registration;

class RegistrationPanel : public Component {
  FIELDS(Component)
  METHODS(Component, Trigger_ButtonClick_Exit)
  virtual void Init(PopUp_Registration* popUp);
  virtual void SetLoaderActive(bool value) = 0;
  // `refreshUI`: it takes another content's place, or gives way to one.
  virtual void Show(bool activatedFromButton, bool refreshUI, bool isSignIn);
  virtual void Hide(bool refreshUI);
  virtual void Trigger_ButtonClick_Exit();

 protected:
  bool GivesUpWithoutInternet(const std::string& sender);
  // At once, or through the gate when the pop-up opened by itself: then this may be a child's tap.
  void DoAsGrownUp(Vec2 place, Callback<> action, const std::string& arrow = "");
  Ref<PopUp_Registration> _popUpRegistration;
};

class SignPopUpController : public RegistrationPanel {
  FIELDS(RegistrationPanel, _signInPanel, _signUpPanel, _eventMediator)
  bool IsSignInPanel() const { return _defaultPanel == _signInPanel; }
  const std::string& panelName() const { return _defaultPanel->PanelName(); }

  void Init(PopUp_Registration* popUp) override;
  void SetLoaderActive(bool value) override { _defaultPanel->SetLoaderActive(value); }
  void Show(bool activatedFromButton, bool refreshUI, bool isSignIn) override;
  void Hide(bool refreshUI) override;
  void OnManualSignInErrorEvent() { _defaultPanel->ManualRegistrationPanel().DisplayError(); }

 private:
  RegistrationEventData EventData(Provider provider = Provider::Unknown) const;
  void ShowDefaultPanel();
  void OnExitFromGameEvent();
  void OnSwitchPanelsEvent();
  void OnStartSignInEvent(Ref<Transform> button, Provider provider);
  void OnSignInButtonClick(Provider provider);
  void OnManualSignInButtonClickEvent(UserCredential credential);
  void OnNextButtonClickEvent(UserCredential credential);
  void OnForgetPasswordButtonClickEvent(UserCredential credential);

  Ref<SignPanelBehaviour> _signInPanel, _signUpPanel, _defaultPanel;  // the last is the one in use
  Ref<RegistrationEventMediatorSO> _eventMediator;
  std::string _sender;
};

class ProviderIconDataSO : public DataAsset {
 public:
  struct ProviderIcons {
    Provider registrationProvaider = Provider::Unknown;
    Ref<Sprite> icon;
    RECORD(registrationProvaider, icon)
  };
  FIELDS(DataAsset, _arrayProviderIcons)
  Ref<Sprite> TryGetIcon(Provider provider) const;  // none when it has none

 private:
  std::vector<ProviderIcons> _arrayProviderIcons;
};

class ProfilePopUpController : public RegistrationPanel {
  FIELDS(RegistrationPanel, _eventMediator, _iconDataSO, _userData, Text_UserName, Text_Email, GO_Submit,
         GO_SignOutButton, GO_NotMe, GO_Loader, GO_ProfileContent, Image_SignInProvider)
  METHODS(RegistrationPanel, Trigger_ButtonClick_SignOut, OnDeleteAccountButtonClick)
  void SetLoaderActive(bool value) override;
  void Show(bool activatedFromButton, bool refreshUI, bool isSignIn) override;
  void Hide(bool refreshUI) override;
  void Trigger_ButtonClick_Exit() override;
  void Trigger_ButtonClick_SignOut();
  void OnDeleteAccountButtonClick();

 private:
  RegistrationEventData EventData(const std::string& sender) const;

  Ref<RegistrationEventMediatorSO> _eventMediator;
  Ref<ProviderIconDataSO> _iconDataSO;
  Ref<GameUserDataSO> _userData;
  Ref<Label> Text_UserName, Text_Email;
  Ref<SceneObject> GO_Submit, GO_SignOutButton, GO_NotMe, GO_Loader, GO_ProfileContent;
  Ref<Image> Image_SignInProvider;
};

class RegistrationSuccessfullPanel : public RegistrationPanel {
  FIELDS(RegistrationPanel, _signInSuccessKey, _signUpSuccessKey, _logText)
  void SetLoaderActive(bool) override {}
  void Show(bool activatedFromButton, bool refreshUI, bool isSignIn) override;

 private:
  std::string _signInSuccessKey, _signUpSuccessKey;
  Ref<Label> _logText;
};

// Puts the parent's address into a text. No scene uses it yet.
class UserEmailFormatter : public StringFormatBase {
  FIELDS(DataAsset, _key, _gameUserDataSO)
  std::string key() const override { return _key; }
  std::string value() const override { return _gameUserDataSO->userEmail(); }

 private:
  std::string _key;
  Ref<GameUserDataSO> _gameUserDataSO;
};

}  // namespace lumo
