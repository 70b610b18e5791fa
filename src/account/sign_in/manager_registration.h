#pragma once

#include "account/sign_in/deep_link_listener.h"
#include "account/sign_in/registration_events.h"
#include "framework/core/server/server_answers.h"
#include "framework/core/server/server_environment.h"

namespace lumo {

// Runs the parent's account: keeps the sign-in fresh at each start, and does what the account pop-up asks for.
class ManagerRegistration : public Component {
  FIELDS(Component, _environmentConfig, _eventMediator, _userData, _configData, _initData, _tokenRequestData,
         _tokenTransferData, _deleteAccountDataSO, _manualSignInPostDataSO, _deepLinkListener)
  static inline PerRun<Event<>> SignInStatusChangeEvent;  // after each sign-in, sign-out or refused token
  static inline PerRun<Event<>> RegistrationUpdateStartEvent;
  static inline PerRun<Event<bool>> RegistrationUpdateEndEvent;  // true after an e-mail sign-in, false after a start
  static inline PerRun<Event<std::string>> CallBack_Error;
  static inline PerRun<Event<>> CallBack_SignInSuccessfull, CallBack_RequireUpdate, CallBack_DeleteUserSuccessfully;
  static inline PerRun<Event<>> ManualRegistrationErrorEvent;  // the server refused what was typed

  // The start-up. Asked for while it runs: it runs once more.
  Routine StartFetchingRegistrationData();

  // True once, when CallBack_RequireUpdate was raised and nobody listened.
  static bool TakeUnheardUpdateDemand() { return std::exchange<bool>(_IsUpdateDemandUnheard, false); }
  // True once, when a link signed somebody in and no pop-up was open to show whom.
  static bool TakeUnseenSignIn() { return std::exchange<bool>(_IsSignInUnseen, false); }

  void OnWake() override;
  void OnFirstFrame() override { StartRoutine(StartFetchingRegistrationData()); }
  void OnDisable() override { StopRoutines(); }

 private:
  Routine LoadRegistrationData();
  void CheckForUpdate();
  Routine ExchangeToken(Ref<TokenRequestData> request, std::string url);
  void OnUpdateUserToken(std::string token);
  void SignUserOut();

  void OnSingInButtonClick(Provider provider);
  void OnBrowserClose();
  void OnDeepLinkSignInDone(std::string token);
  void OnDeepLinkSignInFailed();

  void OnManualSignInButtonClick(UserCredential credential);
  Routine OnManualSignInStart(UserCredential credential);
  void OnCreateAccountButtonClick(UserCredential credential);
  void OnForgetPasswordButtonClick(UserCredential credential);
  void OpenAccountPage(const std::string& page, const UserCredential& credential);

  void OnDeleteUserAccountClick();
  void OnDeleteUserAccountConfirm();
  void OnDeleteUserAccountCancel();
  Routine DeleteUserAccount();

  static inline PerRun<bool> _IsUpdateDemandUnheard = false, _IsSignInUnseen = false;
  Ref<ServerEnvironmentConfig> _environmentConfig;
  Ref<RegistrationEventMediatorSO> _eventMediator;
  Ref<GameUserDataSO> _userData;
  Ref<ServerConfigData> _configData;
  Ref<ServerInitData> _initData;
  Ref<TokenRequestData> _tokenRequestData;
  Ref<TokenTransferData> _tokenTransferData;
  Ref<DeleteAccountDataSO> _deleteAccountDataSO;
  Ref<ManualSignInPostDataSO> _manualSignInPostDataSO;
  Ref<RegistrationDeepLinkListener> _deepLinkListener;
  Orientation _defaultScreenOrientation = Orientation::LandscapeLeft;
  bool _isFetchOperationInProgress = false, _wasDataRefetchRequested = false, _isManualSignInStarted = false;
};

}  // namespace lumo
