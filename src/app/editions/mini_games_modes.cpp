#include "app/editions/mini_games_modes.h"

#include <charconv>

#include "account/sign_in/pop_up_registration.h"
#include "app/grid_lobby/grid_lobby_controller.h"
#include "app/sea_lobby/sea_lobby.h"
#include "app/startup/app_controller.h"
#include "framework/core/analytics/analytics_manager.h"
#include "framework/core/lumo_plugins.h"
#include "framework/ui/popups/loader.h"

namespace lumo {

REGISTER_TYPE(AppKW1DefaultMode)
REGISTER_TYPE(KWToPWTransferMode)

void AppKW1DefaultMode::Initialize() {
  ManagerRegistration::SignInStatusChangeEvent.Add(this, &AppKW1DefaultMode::UpdateSignInRefreshState);
  DeepLinkReceiver::AddReceiveListener({this, &AppKW1DefaultMode::OnDeepLinkReceived}, true);
  _kw1ToPWPopup->Init();  // a link opens it even while another mode is the active one
  TakeOver();
  _isInitialized = true;
}

void AppKW1DefaultMode::TakeOver() {
  LoadTargetSharedData();
  UpdateUserRegistrationData();
  UpdateSignInRefreshState();
  UpdateModeState();
}

// Two to four numbers with dots between them; all else is the oldest version of all.
AppKW1DefaultMode::Version AppKW1DefaultMode::ParseVersion(const std::string& text) {
  Version version{};
  const char *at = text.data(), *end = at + text.size();
  for (size_t part = 0; part < version.size(); ++part) {
    auto [next, error] = std::from_chars(at, end, version[part]);
    if (error != std::errc() || version[part] < 0) break;
    if (next == end) return part > 0 ? version : Version{};
    if (*next != '.') break;
    at = next + 1;
  }
  return {};
}

void AppKW1DefaultMode::LoadTargetSharedData() {
  auto read = [&](const std::string& key) { return LumoPlugins::ReadSharedString(_pwConfig->GetBundleID(), key, ""); };
  _openedFromPW = read(_pwConfig->OpenToTargetAppKey()) == "True";
  _pwVersion = ParseVersion(read(_pwConfig->VersionKey()));
  _pwUserSignInStatus = read(_pwConfig->UserSignInStatusKey()) == "True";
  if (!_pwUserSignInStatus) return;
  _userToken = read(_pwConfig->UserTokenKey());
  _deviceID = read(_pwConfig->DeviceIDKey());
}

void AppKW1DefaultMode::UpdateUserRegistrationData() {
  if (_isUserSignInRefreshed) return Log::Info("UURD: UASI");
  if (!_pwUserSignInStatus) return Log::Info("UURD: USINSI");
  Log::Info("UURD: PASS");
  _gameUserDataSO->UpdateUserToken(_userToken);
  _gameUserDataSO->isTokenTransferred = true;
  _serverInitData->deviceId = _deviceID;
}

void AppKW1DefaultMode::UpdateSignInRefreshState() {
  bool isSignedIn = _gameUserDataSO->isUserSignedIn();
  if (isSignedIn && !_pwUserSignInStatus) return;
  _isUserSignInRefreshed.SetValue(isSignedIn);
  Log::Info(isSignedIn ? "USIRS: USIR" : "USIRS: USUR");
}

CompatibilityClass AppKW1DefaultMode::GetCompatibilityClass() const {
  CompatibilityClass state;
  state.IsPWInstalled = LumoPlugins::IsAppInstalled(_pwConfig->GetBundleID());
  state.IsSignedIn = _pwUserSignInStatus;
  state.IsOldVersion = state.IsPWInstalled && _pwVersion < kFirstThatHandsOver;
  bool cameFromPW = _openedFromPW && _gameUserDataSO->isUserSignedIn();
  state.OpenedFromKW1 = state.IsPWInstalled && !cameFromPW && !state.IsOldVersion;
  Log::Info("KW1toPW: " + ValueCodec<CompatibilityClass>::Write(state).ToText());
  return state;
}

void AppKW1DefaultMode::UpdateModeState() {
  CompatibilityClass state = GetCompatibilityClass();
  auto found = std::ranges::find_if(_kw1ToPWDataList, [&](auto& data) { return data->HasCompatibleConditions(state); });
  bool isKnown = found != _kw1ToPWDataList.end();
  _activeData->SetData(isKnown ? **found : *_defaultState);
  AnalyticsManager::SetProperty("kw_transfer_state", _activeData->AnalyticsPropertyValue());
  AnalyticsManager::LogEvent("kw_transfer_state", "type", _activeData->AnalyticsPropertyValue());
  if (isKnown) Log::Info("KW1toPW_State: " + (*found)->Name());
}

void AppKW1DefaultMode::Activate() {
  AnalyticsManager::SetProperty("app", "PW");
  appController()->GameToJump = _moduleToJump;
  appController()->CanShowNewGamePopups = false;
  if (!_activeData->ShowKw1ToPwPopup()) return appController()->ShowOtherPopups(false);
  Loader::Hide();
  KW1ToPWPopup::OnPopupCloseEvent.Add(this, &AppKW1DefaultMode::OnKW1ToPWPopupClose);
  KW1ToPWPopup::Activate(_activeData, false);
}

void AppKW1DefaultMode::OnKW1ToPWPopupClose() {
  KW1ToPWPopup::OnPopupCloseEvent.Remove(this, &AppKW1DefaultMode::OnKW1ToPWPopupClose);
  appController()->ShowOtherPopups(false);
}

void AppKW1DefaultMode::OnDeepLinkReceived(const std::vector<DeepLinkData>&, const DeepLinkData& link) {
  auto from = link.ParameterDictionary.find("from");
  if (!_isInitialized || from == link.ParameterDictionary.end() || from->second != "pw") return;
  Log::Info("Deep link received from PW");
  _isUserSignInRefreshed.SetValue(false);
  TakeOver();
  StartRoutine(StartServerDataLoading());
}

Routine AppKW1DefaultMode::StartServerDataLoading() {
  if (std::exchange(_isServerDataLoadingStarted, true)) co_return;
  co_await _serverDataLoadManager->StartFetchingServerData();
  if (_serverInitData->isLoaded()) co_await _managerRegistration->StartFetchingRegistrationData();
  RefreshUI();
  if (_gameUserDataSO->isUserSignedIn()) {
    Log::Info("show registration popup");
    PopUp_Registration::Activate(false, true, "from_pw");
  } else {
    KW1ToPWPopup::Activate(_activeData, true);
  }
  _isServerDataLoadingStarted = false;
}

void AppKW1DefaultMode::RefreshUI() {
  if (Ref<SeaLobby> sea = FindFirst<SeaLobby>(true)) sea->UpdateMainLobbyUI();
  if (Ref<GridLobbyController> grid = FindFirst<GridLobbyController>(true)) grid->UpdateUI();
}

void KWToPWTransferMode::Activate() {
  Loader::Hide();
  AnalyticsManager::SetProperty("app", "KW1");
  appController()->CanShowNewGamePopups = false;  // they suggest modules, and this lobby leads to none
  appController()->ShowOtherPopups(false);
  RemoveOldPWData();
}

// The sign-in has been taken over by now. The toddler edition leaves it there again at its next start.
void KWToPWTransferMode::RemoveOldPWData() {
  std::string app = _pwConfig->GetBundleID();
  for (auto& key : {_pwConfig->UserSignInStatusKey(), _pwConfig->UserTokenKey(), _pwConfig->UserEmailKey(),
                    _pwConfig->DeviceIDKey()})
    if (!SharedTexts::Read(app, key).empty()) SharedTexts::Write(app, key, "");
}

}  // namespace lumo
