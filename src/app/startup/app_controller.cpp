#include "app/startup/app_controller.h"

#include "account/promotion/community_popup.h"
#include "account/promotion/new_game_popup.h"
#include "account/settings/settings_pop_up.h"
#include "account/sign_in/pop_up_registration.h"
#include "app/sea_lobby/sea_lobby.h"
#include "framework/core/analytics/analytics_manager.h"
#include "framework/core/analytics/crash_analytics_manager.h"
#include "framework/core/localization_manager.h"
#include "framework/core/lumo_plugins.h"
#include "framework/core/manager_time.h"
#include "framework/core/notifications/manager_notification_smart.h"
#include "framework/core/remote/remote_config_manager.h"
#include "framework/ui/audio/manager_sounds.h"
#include "framework/ui/popups/loader.h"
#include "framework/ui/popups/parental_controller.h"
#include "framework/ui/popups/pop_up_message_info.h"

namespace lumo {

REGISTER_TYPE(AppAudioController)
REGISTER_TYPE(AppPopUpController)
REGISTER_TYPE(AppController)

void AppAudioController::Initialize(bool useKW1LobbySound) {
  _winterModeState->SetValue(false);
  StartRoutine(WaitForWinterSwitch());
  if (_winterModeStatePref) {
    _lobbySound->SetValue(_newYearSound);
  } else if (useKW1LobbySound) {
    _lobbySound->SetValue(_kw1Sound->Value());
  }
  _winterModeState->SetValue(_winterModeStatePref);
}

// The look of this launch is chosen already; what comes in now is for the next one.
Routine AppAudioController::WaitForWinterSwitch() {
  constexpr float timeOut = 10;
  co_await WaitForDone(timeOut, RemoteConfigManager::IsLoadFinished);
  bool isNewYear = false;
  if (RemoteConfigManager::TryGetBool("new_year", isNewYear)) _winterModeStatePref.SetValue(isNewYear);
}

void AppAudioController::PlayMainLobbySoundInBackGround(float fadeTime) {
  ManagerSounds::PlayBackground(*_lobbySound, fadeTime, 0, *_musicVolume);
}

void AppAudioController::StopMainLobbySound(float fadeTime) { ManagerSounds::StopSound(*_lobbySound, fadeTime); }

void AppPopUpController::OnWake() {
  SettingsPopUp::SettingPopUpCloseEvent.Add(this, &AppPopUpController::OnSettingsPopUpClose);
}

void AppPopUpController::OnSettingsPopUpClose() {
  if (!LocalizationManager::IsEnglish() || !_initData->isLoaded()) return;
  if (CommunityPopup::CanShowCommunityPopup()) CommunityPopup::Activate();
}

void AppPopUpController::OnSignButtonClick(const Ref<Transform>& clickedElement, Callback<> onParentalPass) {
  AnalyticsManager::LogEvent("click_reg_pop");
  ParentalController::Activate(clickedElement->Position(), {this, [onParentalPass] {
                                                              onParentalPass();
                                                              PopUp_Registration::Activate(true, false, "main_pop_up");
                                                            }});
}

static bool IsAnyPopUpSeen() {
  return std::ranges::any_of(FindAll<PopUpBase>(), [](const Ref<PopUpBase>& popup) {
    return static_cast<bool>(popup->GetInChildren<Renderer>());
  });
}

// Once, and never over a game or another pop-up.
void AppPopUpController::TellOfLoss() {
  if (_hasToldOfLoss || !Files::HasLoss()) return;
  Ref<SceneBase> lobby = SceneController::CurrentScene();
  if (!lobby || !lobby->IsActivated() || FindFirst<SplashLobby>() || IsAnyPopUpSeen()) return;
  _hasToldOfLoss = true;
  PopUp_MessageInfo::Activate("TEXT_NOT_SAVED_INFO");
}

void AppController::OnWake() {
  _serverDataLoadManager->Initialize();
  _moduleSettings->ModuleViewCollectionData()->Initialize(_applicationConfigProvider->CurrentConfig());
}

void AppController::OnFirstFrame() {
  LumoPlugins::WriteSharedString(_applicationConfigProvider->CurrentConfig()->VersionKey(), Device::AppVersion());
  _activeSplashLoader = _mainSceneController->ActiveSplashLoader();
  for (auto& mode : _applicationModesList) mode->SetDataAndInitialize(this, _appVersionConfig->ActiveBuildVersion);
  _serverDataLoadManager->StartFetchingData();
  ManagerNotificationSmart::InitNotifications();
  StartRoutine(WaitForSystemInitialization());
  ManagerTime::Delay(1, [] { Preferences::Save(); });
}

Routine AppController::WaitForSystemInitialization() {
  constexpr float timeOut = 20;
  co_await WaitForDone(timeOut, RemoteConfigManager::IsLoadFinished);
  if (!RemoteConfigManager::IsLoadFinished()) {
    CrashAnalyticsManager::Log("Remote Config is not loaded");
    Log::Warning("Remote Config is not loaded");
  }
  co_await _activeSplashLoader->WaitForTargetScene();
  UpdateSavedScene();
  SetActiveApplicatonMode();
  co_await _activeSplashLoader->UpdateLoadedSceneUI();
  co_await OnSystemInitializationWaitingEnd();
}

void AppController::UpdateSavedScene() {
  bool showsSea = false;
  if (RemoteConfigManager::TryGetBool("show_pw_scene", showsSea) && showsSea)
    _mainSceneController->SavedMapName.SetValue("SeaLobby");
}

void AppController::SetActiveApplicatonMode() {
  Ref<SceneIdentifierData> lobby = _activeSplashLoader->ActiveScene();
  auto fitting = std::ranges::find_if(_applicationModesList, [&](auto& mode) { return mode->CanActivate(lobby); });
  if (fitting == _applicationModesList.end()) Log::Error("Active Application Mode is null");
  _activeApplicationMode = fitting == _applicationModesList.end() ? _defaultMode : *fitting;
  _activeApplicationMode->UpdateModeState();
}

Routine AppController::OnSystemInitializationWaitingEnd() {
  _activeApplicationMode->Activate();
  co_await NextFrame();
}

void AppController::ShowOtherPopups(bool playAudio) {
  if (CanShowNewGamePopups) return ShowTemporaryPopUps(playAudio);
  ContinueToSeaLobby(static_cast<bool>(GameToJump), GameToJump);
}

void AppController::ShowTemporaryPopUps(bool playAudio) {
  NewGamePopupController::PopUpHideEvent.Add(this, &AppController::ContinueToSeaLobby);
  NewGamePopupController::Activate(playAudio);
}

void AppController::ContinueToSeaLobby(bool openGridLobby, Ref<ModuleViewData> moduleToMove) {
  NewGamePopupController::PopUpHideEvent.Remove(this, &AppController::ContinueToSeaLobby);
  if (openGridLobby) {
    if (Ref<SeaLobby> sea = SceneController::GetScene<SeaLobby>()) return sea->MoveToModuleInsideGrid(moduleToMove);
    Log::Error("SeaLobby is null");
  } else {
    Loader::Hide();
  }
  _activeSplashLoader->OnGamePlayStartsAfterPopUps();
}

}  // namespace lumo
