#pragma once

#include "account/sign_in/registration_panels.h"
#include "framework/ui/popups/popup_manager.h"

namespace lumo {

// The parent's account: the sign-in while nobody is signed in, else the profile, and between the two a word of success.
class PopUp_Registration : public PopUpBase {
  FIELDS(PopUpBase, _signInContent, _profileContent, _successfullSignInPanel, _userData, _configData,
         _initializationDataSO, _eventModifiers)
  METHODS(PopUpBase, OnSuccessContinue)
  std::string Sender;         // tells analytics who opened it
  bool userParental = false;  // what leaves the app leads through the gate first

  // Until the server has answered, who pressed a button gets a message, and else nothing is shown.
  static void Activate(bool fromButton, bool userParentalControl, const std::string& sender);
  static void HidePanel();

  void Init() override;
  void Show(bool animate) override;
  void Hide(bool animate) override;
  void HideFromButton(bool animate);
  void Trigger_ButtonClick_Close() override;
  void OnSuccessContinue();

  void OnEnable() override;
  void OnDisable() override;

 private:
  void TellWhyNot() const;
  static Routine AskAgain(std::string sender);
  void UpdateView();
  void Refresh();
  void OnRegistrationUpdateStart();
  void OnRegistrationUpdateEnd(bool wasEmailSignIn);
  void OnManualRegistrationError();
  void OnError(std::string error);

  Ref<SignPopUpController> _signInContent;
  Ref<ProfilePopUpController> _profileContent;
  Ref<RegistrationSuccessfullPanel> _successfullSignInPanel;
  Ref<RegistrationPanel> _activeRegistrationPanel, _lastActivePanel;
  Ref<GameUserDataSO> _userData;
  Ref<ServerConfigData> _configData;
  Ref<ServerInitData> _initializationDataSO;
  Ref<RegistrationEventMediatorSO> _eventModifiers;
  bool _ActivatedFromButton = false;  // and not refreshed by an event since
};

}  // namespace lumo
