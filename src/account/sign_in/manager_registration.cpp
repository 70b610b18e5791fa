#include "account/sign_in/manager_registration.h"

#include "account/sign_in/pop_up_registration.h"
#include "account/sign_in/registration_info_popup.h"
#include "framework/core/analytics/analytics_manager.h"
#include "framework/core/lumo_plugins.h"
#include "framework/core/manager_time.h"
#include "framework/core/remote/remote_config_manager.h"
#include "framework/ui/popups/loader.h"

namespace lumo {

REGISTER_TYPE(ManagerRegistration)

namespace {

constexpr const char* kSender = "registration_popup";

// Set while a routine runs, however it ends.
struct Running {
  bool& flag;
  explicit Running(bool& isRunning) : flag(isRunning) { flag = true; }
  ~Running() { flag = false; }
};

bool IsSwitchedOn(const char* key) {
  bool value = false;
  return RemoteConfigManager::TryGetBool(key, value) && value;
}

// What a server names is opened only in the browser or the mail program, and only where nobody can read along.
bool MayOpen(const std::string& page) {
  bool isAllowed = page.starts_with("mailto:") || Http::IsPrivateWay(page);
  if (!isAllowed) Log::Error("The server names a page that is no safe web address");
  return isAllowed;
}

}  // namespace

// The stored parent is loaded before the links are heard: one may have started the app.
void ManagerRegistration::OnWake() {
  _defaultScreenOrientation = Device::ScreenOrientation();
  _userData->LoadDataFromMemory();
  _eventMediator->SignInButtonClickEvent.Add(this, &ManagerRegistration::OnSingInButtonClick);
  _eventMediator->SignOutButtonClickEvent.Add(this, &ManagerRegistration::SignUserOut);
  _eventMediator->DeleteButtonClickEvent.Add(this, &ManagerRegistration::OnDeleteUserAccountClick);
  _eventMediator->CreateAccountButtonClickEvent.Add(this, &ManagerRegistration::OnCreateAccountButtonClick);
  _eventMediator->ManualSignInButtonClickEvent.Add(this, &ManagerRegistration::OnManualSignInButtonClick);
  _eventMediator->ForgetPasswordButtonClickEvent.Add(this, &ManagerRegistration::OnForgetPasswordButtonClick);
  _eventMediator->RegistrationPopupCloseEvent.Add(this, [](bool) {
    RegistrationDeepLinkListener::EndWaiting();
    LumoPlugins::CloseBrowser();  // one that nobody saw would turn the screen in the middle of a game
  });
  _deepLinkListener->Callback_OnDeepLinkLoginDone.Add(this, &ManagerRegistration::OnDeepLinkSignInDone);
  _deepLinkListener->Callback_OnDeepLinkLoginFail.Add(this, &ManagerRegistration::OnDeepLinkSignInFailed);
  _deepLinkListener->Listen();
}

Routine ManagerRegistration::StartFetchingRegistrationData() {
  _wasDataRefetchRequested = _isFetchOperationInProgress;
  if (_isFetchOperationInProgress) co_return;
  Running running(_isFetchOperationInProgress);
  do {
    co_await LoadRegistrationData();
  } while (std::exchange(_wasDataRefetchRequested, false));
}

Routine ManagerRegistration::LoadRegistrationData() {
  constexpr float serverTimeOut = 30, remoteTimeOut = 20;
  co_await WaitForDone(serverTimeOut, [this] { return _initData->isLoaded(); });
  if (!_initData->isLoaded()) co_return;
  co_await WaitForDone(remoteTimeOut, RemoteConfigManager::IsLoadFinished);

  bool isOn = IsSwitchedOn("registration_switch") && !IsSwitchedOn("georgian_mode");
  _configData->SetRegistrationActive(isOn);
  if (isOn) {
    for (int i = 0; i < 3; ++i) co_await EndOfFrame();
    CheckForUpdate();
    co_await NextFrame();
    co_await NextFrame();
    _userData->UpdateUserState();
    if (_userData->isTokenTransferred)
      co_await ExchangeToken(_tokenTransferData, _environmentConfig->GetTokenTransferURL(_configData->urlEndpoint()));
    if (_userData->canRefreshUserToken())
      co_await ExchangeToken(_tokenRequestData, _environmentConfig->GetTokenRefreshURL(_configData->urlEndpoint()));
  }
  RegistrationUpdateEndEvent.Raise(false);
}

// The demand holds for the version that first heard of it.
void ManagerRegistration::CheckForUpdate() {
  if (!_initData->update) return;
  _initData->update = _initData->lastVersion.empty() || _initData->lastVersion == Device::AppVersion();
  _IsUpdateDemandUnheard = _initData->update && !CallBack_RequireUpdate.HasListeners();
  if (_initData->update) CallBack_RequireUpdate.Raise();
  _initData->lastVersion = Device::AppVersion();
  _initData->SaveDataToMemory();
}

// A parent who signed out meanwhile stays out.
Routine ManagerRegistration::ExchangeToken(Ref<TokenRequestData> request, std::string url) {
  std::string sent = _userData->rawToken();
  co_await request->PostDataToServer(url, "");
  if (request->isLoaded() && _userData->rawToken() == sent) OnUpdateUserToken(request->token);
}

void ManagerRegistration::OnUpdateUserToken(std::string token) {
  LumoPlugins::CloseBrowser();
  RegistrationDeepLinkListener::EndWaiting();
  if (_userData->UpdateUserToken(token)) {
    RegistrationUpdateStartEvent.Raise();
    CallBack_SignInSuccessfull.Raise();
  } else {
    Log::Error("Open Error Panel, User Token Not Valid");
    CallBack_Error.Raise("Invalid Token");
  }
  SignInStatusChangeEvent.Raise();
}

void ManagerRegistration::SignUserOut() {
  RegistrationDeepLinkListener::EndWaiting();
  _userData->SignUserOut();
  SignInStatusChangeEvent.Raise();
}

void ManagerRegistration::OnSingInButtonClick(Provider provider) {
  _userData->SetSingInProvider(provider);
  std::string name(EnumName(provider));
  auto login = std::ranges::find(_initData->logins, name, &Login::provider);
  if (login == _initData->logins.end())
    return Log::Error("Unable To Find provider named " + name + " in Loaded Json Data");
  if (!MayOpen(login->url)) return;

  RegistrationDeepLinkListener::BeginWaiting();
  LumoPlugins::OpenURL(login->url);
  LumoPlugins::BrowserCloseEvent.Remove(this, &ManagerRegistration::OnBrowserClose);
  LumoPlugins::BrowserCloseEvent.Add(this, &ManagerRegistration::OnBrowserClose);
  constexpr float grey = 217 / 255.0f, seconds = 3;
  Loader::Show(LoaderData::OnlyColor({grey, grey, grey, 1}, seconds));
}

void ManagerRegistration::OnBrowserClose() {
  Device::SetScreenOrientation(_defaultScreenOrientation);
  Loader::Hide();
  LumoPlugins::BrowserCloseEvent.Remove(this, &ManagerRegistration::OnBrowserClose);
}

// The link may be a stranger's, so the parent always sees whose account it is and can refuse it there.
void ManagerRegistration::OnDeepLinkSignInDone(std::string token) {
  OnUpdateUserToken(std::move(token));
  _IsSignInUnseen = _userData->isUserSignedIn() && !FindFirst<PopUp_Registration>();
}

void ManagerRegistration::OnDeepLinkSignInFailed() {
  LumoPlugins::CloseBrowser();
  AnalyticsManager::LogEvent("sign_in_fail", "error", "user cancel");
  SignUserOut();
  CallBack_Error.Raise("Sign in failed");
  SignInStatusChangeEvent.Raise();
}

void ManagerRegistration::OnManualSignInButtonClick(UserCredential credential) {
  _userData->SetSingInProvider(Provider::Email);
  if (!_isManualSignInStarted) StartRoutine(OnManualSignInStart(std::move(credential)));
}

// It ends with its event even when nothing is asked, or the pop-up would wait for ever.
Routine ManagerRegistration::OnManualSignInStart(UserCredential credential) {
  RegistrationUpdateStartEvent.Raise();
  if (_configData->isRegistrationEnabled() && !_userData->isUserSignedIn()) {
    Running running(_isManualSignInStarted);
    std::string url = _environmentConfig->GetEmailLoginURL(_configData->urlEndpoint());
    co_await _manualSignInPostDataSO->PostDataToServer(url, credential.GetJsonData());
    if (_manualSignInPostDataSO->HasError()) {
      ManualRegistrationErrorEvent.Raise();
    } else if (!_userData->isUserSignedIn()) {  // the browser may have been quicker
      OnUpdateUserToken(_manualSignInPostDataSO->Token());
    }
  }
  co_await EndOfFrame();
  co_await EndOfFrame();
  RegistrationUpdateEndEvent.Raise(true);
}

void ManagerRegistration::OnCreateAccountButtonClick(UserCredential credential) {
  OpenAccountPage(_initData->RegistrationURL, credential);
  Log::Info("OnCreateAccountButtonClick " + credential.ToString());
}

void ManagerRegistration::OnForgetPasswordButtonClick(UserCredential credential) {
  OpenAccountPage(_initData->ResetUrl, credential);
  Log::Info("OnForgetPasswordButtonClick " + credential.ToString());
}

void ManagerRegistration::OpenAccountPage(const std::string& page, const UserCredential& credential) {
  _userData->SetSingInProvider(Provider::Email);
  if (MayOpen(page)) DeviceServices::OpenUrl(page + "&username=" + Http::Encode(credential.Email));
}

void ManagerRegistration::OnDeleteUserAccountClick() {
  PopUp_Registration::HidePanel();
  Callback<> back{this, &ManagerRegistration::OnDeleteUserAccountCancel};
  RegistrationInfoPopup::Activate(RegistrationInfoType::DeleteUserPrompt, true, kSender,
                                  {this, &ManagerRegistration::OnDeleteUserAccountConfirm}, back, back);
}

void ManagerRegistration::OnDeleteUserAccountConfirm() {
  RegistrationInfoPopup::Activate(RegistrationInfoType::Loader, false, kSender);
  StartRoutine(DeleteUserAccount());
}

void ManagerRegistration::OnDeleteUserAccountCancel() {
  RegistrationInfoPopup::HidePopup(false);
  PopUp_Registration::Activate(true, false, "delete_user_popup");
}

Routine ManagerRegistration::DeleteUserAccount() {
  auto tell = [this](RegistrationInfoType outcome) {
    Callback<> back{this, &ManagerRegistration::OnDeleteUserAccountCancel};
    RegistrationInfoPopup::Activate(outcome, false, kSender, {}, back, back);
  };
  if (!_userData->isUserSignedIn() || !_configData->isRegistrationEnabled())
    co_return tell(RegistrationInfoType::DeleteUserError);

  std::string url = _environmentConfig->GetDeleteUserAccountURL(_configData->urlEndpoint());
  co_await _deleteAccountDataSO->PostDataToServer(url, "");
  int64_t status = _deleteAccountDataSO->RequestResponseData().ResponseCode;
  if (status != 200) {
    tell(RegistrationInfoType::DeleteUserError);
    bool isRefused = status == 400 || status == 401 || status == 403;
    if (!isRefused) CallBack_Error.Raise(std::to_string(status));
    co_return;
  }
  tell(RegistrationInfoType::SuccessfullyRemoveUserAccount);
  SignUserOut();
  Log::Info("User Account Deleted Successfully");
  CallBack_DeleteUserSuccessfully.Raise();
}

}  // namespace lumo
