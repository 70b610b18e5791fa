#pragma once

#include "account/sign_in/sign_in_requests.h"
#include "account/sign_in/user_data.h"
#include "framework/core/persistent_variable.h"

namespace lumo {

// What the parent pressed, on its way from the pop-up to the manager.
class RegistrationEventMediatorSO : public DataAsset {
 public:
  Event<Provider> SignInButtonClickEvent;
  Event<> SignOutButtonClickEvent, DeleteButtonClickEvent;
  Event<UserCredential> CreateAccountButtonClickEvent, ManualSignInButtonClickEvent, ForgetPasswordButtonClickEvent;
  Event<> PopupOpenEvent;
  Event<bool> RegistrationPopupCloseEvent;  // with false at each hiding, before that with true when a button did it
};

struct RegistrationEventData {
  std::string Sender;
  lumo::Provider Provider = Provider::Unknown;
  std::string SignPrefix;  // how the event's name begins
};

// Tells analytics how signing in goes, and counts the sign-ins on this device.
class RegistrationAnalyticsHandler : public Component {
  FIELDS(Component, _gameUserDataSO)
  static void SignInShow(const RegistrationEventData& data);
  static void SignInClick(const RegistrationEventData& data);
  static void NextButtonClick(const RegistrationEventData& data);
  static void SendForgotPasswordButtonClickEvent(const RegistrationEventData& data);
  static void SignInClose(const RegistrationEventData& data);

  // These say nothing while nobody is signed in.
  static void ShowProfilePopUp(const RegistrationEventData& data, const AbstractUserData& user);
  static void CloseProfilePopUp(const RegistrationEventData& data, const AbstractUserData& user);
  static void SignUserOut(const RegistrationEventData& data, const AbstractUserData& user);
  static void DeleteUserAccountButtonClick(const RegistrationEventData& data, const AbstractUserData& user);

  void OnEnable() override;
  void OnDisable() override;

 private:
  void OnSignInSuccessfull();

  static inline PerRun<std::optional<RegistrationEventData>> _lastSingEvent;
  Ref<GameUserDataSO> _gameUserDataSO;
  PersistentInteger logdInUserCount{"RegistrationLogedInUserCount", 0};
};

}  // namespace lumo
