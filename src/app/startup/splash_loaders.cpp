/*
 * Brings the app from its splash to the first lobby. InitializeSplashScreen loads the splash scene
 * beside the main one; when the splash reports its exit, the main scene becomes active again.
 * WaitForTargetScene then opens the lobby and unloads the splash, UpdateLoadedSceneUI looks up the
 * lobby's instance, and OnGamePlayStartsAfterPopUps plays its entrance. They have to run in that
 * order, since the entrance is skipped while no instance has been found.
 */
#include "app/startup/splash_loaders.h"

#include <regex>

#include "app/mini_games_lobby/scene_map_grid.h"
#include "app/sea_lobby/sea_lobby.h"
#include "app/startup/app_controller.h"
#include "framework/core/analytics/crash_analytics_manager.h"
#include "framework/core/application_session_info.h"
#include "framework/core/manager_time.h"
#include "framework/core/remote/remote_config_manager.h"
#include "framework/core/scene_loader.h"
#include "framework/ui/audio/manager_sounds.h"
#include "framework/ui/popups/loader.h"
#include "framework/ui/popups/pop_up_message_info.h"

namespace lumo {

REGISTER_TYPE(SplashLobby)
REGISTER_TYPE(StaticSplashLobby)
REGISTER_TYPE(DefaultSplashController)
REGISTER_TYPE(KWSplashLoader)
REGISTER_TYPE(KW1PWSplashController)

void SplashLobby::OnWake() { SceneController::AddScene(this); }

void SplashLobby::Play() {
  constexpr float length = 6.3f;
  // The exit event comes from this delay, 6.3 seconds after Play, and not from the end of an
  // animation.
  ManagerTime::Delay(length, {this, [this] {
                                ManagerSounds::PlayEffect("fx_tx_welcome");
                                Trigger_Animation_Finish();
                                Log::Info("Invoke ");
                              }});
}

void SplashScreenLoader::InitializeSplashScreen(const Ref<MainSceneController>& mainSceneController) {
  _mainScene = mainSceneController;
  // Subscribed before the load starts, so that the splash scene can't be added unnoticed.
  SceneController::NewSceneAddedEvent.Add(this, &SplashScreenLoader::OnAnySceneLoadEvent);
  SceneLoader::LoadScene(SplashScene()->SceneName(), LoadSceneMode::Additive);
  OnApplicationStart();
}

void SplashScreenLoader::OnAnySceneLoadEvent(Ref<SceneBase> splashLobby) {
  // The event tells of other scenes too, such as the lobby that is loaded later; those are passed
  // over.
  if (splashLobby->currentSceneID() != _splashSceneIdentifier) return;
  _splashLobby = splashLobby;
  // OnSplashLobbyEnd is virtual, so this pointer also reaches the override in
  // DefaultSplashController.
  splashLobby->OnLobbyExitEvent.Add(this, &SplashScreenLoader::OnSplashLobbyEnd);
  SceneController::SetActiveScene(_splashSceneIdentifier);
}

void SplashScreenLoader::OnSplashLobbyEnd(Ref<SceneIdentifierData>) {
  _splashLobby->OnLobbyExitEvent.Remove(this, &SplashScreenLoader::OnSplashLobbyEnd);
  SceneController::SetActiveScene(_mainScene->currentSceneID());
}

static bool IsMessageShown() {
  Ref<PopUp_MessageInfo> message = FindFirst<PopUp_MessageInfo>();
  return message && message->GetInChildren<ErrorMessagePanel>();
}

static Routine WaitForGrownUp(std::string sceneName) {
  Loader::Hide();
  PopUp_MessageInfo::Activate(MessageInfoType::SomethingWentWrong, "splash", {}, sceneName);
  // Two waits are needed: first for the message to come up, then for it to go. With the second
  // alone, the routine would run on at once if the message isn't there yet.
  co_await Until(IsMessageShown);
  co_await Until([] { return !IsMessageShown(); });
  Loader::Show("TEXT_LOADING");
}

Routine SplashScreenLoader::OpenScene(Ref<SceneIdentifierData> scene) {
  while (true) {
    // Set inside the loop, so each try starts as failed until the callback says otherwise. The
    // number of tries has no limit.
    bool isLoaded = false;
    co_await SceneController::LoadSceneAsync(scene, true,
                                             [&isLoaded](bool success, Ref<SceneBase>) { isLoaded = success; });
    if (isLoaded) break;
    // Puts a space where a small letter meets a capital: SeaLobby becomes Sea Lobby, but KW1Lobby
    // stays whole, as a digit stands before its L.
    const std::string inWords = std::regex_replace(scene->SceneName(), std::regex("([a-z])([A-Z])"), "$1 $2");
    CrashAnalyticsManager::Log(inWords + " Scene is not loaded");
    if (SceneController::CurrentScene() != _mainScene)
      SceneController::SetActiveScene(_mainScene->currentSceneID());  // it takes touches
    co_await WaitForGrownUp(scene->SceneName());
  }
  SceneController::SetActiveScene(scene);
}

void SplashScreenLoader::UnloadSplashScene() { SceneController::UnloadScene(_splashSceneIdentifier); }

void DefaultSplashController::OnApplicationStart() {
  _appAudioController->Initialize(false);
  StartRoutine(StartMusic());
}

Routine DefaultSplashController::StartMusic() {
  for (int frame = 0; frame < 3; ++frame) co_await EndOfFrame();
  _appAudioController->PlayMainLobbySoundInBackGround(0);
}

void DefaultSplashController::OnSplashLobbyEnd(Ref<SceneIdentifierData> sceneIdentifier) {
  SplashScreenLoader::OnSplashLobbyEnd(sceneIdentifier);
  _isSplashLobbyEnded = true;
  Loader::Show("TEXT_LOADING");
}

// The lobby isn't loaded before the splash has ended. As the end is kept in a flag, it counts even
// if it came before this routine started.
Routine DefaultSplashController::WaitForTargetScene() {
  co_await Until([this] { return _isSplashLobbyEnded; });
  co_await OpenScene(_seaLobbyID);
  UnloadSplashScene();
}

Routine DefaultSplashController::UpdateLoadedSceneUI() {
  _seaLobbyInstance = SceneController::GetScene<SeaLobby>();
  if (_seaLobbyInstance) _seaLobbyInstance->UpdateMainLobbyUI();
  co_await NextFrame();
}

void DefaultSplashController::OnGamePlayStartsAfterPopUps() {
  if (_seaLobbyInstance) _seaLobbyInstance->DoSeaScrollAnimation();
}

Routine KWSplashLoader::WaitForTargetScene() {
  _appAudioController->Initialize(true);
  _appAudioController->PlayMainLobbySoundInBackGround(0);
  co_await OpenScene(_kw1LobbySceneID);
  UnloadSplashScene();
}

Routine KWSplashLoader::UpdateLoadedSceneUI() {
  _kw1Lobby = SceneController::GetScene<SceneMapGrid>();
  if (_kw1Lobby) _kw1Lobby->UpdateMainLobbyUI();
  co_await NextFrame();
}

void KWSplashLoader::OnGamePlayStartsAfterPopUps() {
  if (_kw1Lobby) _kw1Lobby->DoAnimation();
}

Routine KW1PWSplashController::WaitForTargetScene() {
  // A lobby set in the fields is taken as it is, and then nothing is saved.
  if (!_sceneToLoad) ChooseLobby();
  bool opensSea = _sceneToLoad == _seaLobbyID;
  _appAudioController->Initialize(!opensSea);
  _appAudioController->PlayMainLobbySoundInBackGround(0);
  if (opensSea) co_await ShowOldSplash();
  co_await OpenScene(_sceneToLoad);
  // The old splash is loaded only on the way to the sea lobby, hence the question whether each is
  // there.
  for (auto& splash : {_splashSceneIdentifier, _oldSplashScreenID})
    if (splash && splash->IsLoaded) SceneController::UnloadScene(splash);
}

void KW1PWSplashController::ChooseLobby() {
  bool isGeorgian = false;
  RemoteConfigManager::TryGetBool("georgian_mode", isGeorgian);
  // The first session gets _kw1LobbySceneID unless georgian_mode is on; a later session gets the
  // sea lobby either way.
  _sceneToLoad = !ApplicationSessionInfo::IsFistSession || isGeorgian ? _seaLobbyID : _kw1LobbySceneID;
  // MainSceneController::ChooseLoader compares this name at the next start, before it looks at the
  // edition.
  _mainScene->SavedMapName.SetValue(_sceneToLoad->SceneName());
}

Routine KW1PWSplashController::ShowOldSplash() {
  co_await OpenScene(_oldSplashScreenID);
  Loader::Hide();  // it is up after a failed load
  _oldSplashScreen = SceneController::GetScene<SplashLobby>();
  _oldSplashScreen->OnLobbyExitEvent.Add(this, &KW1PWSplashController::OnSplashLobbyEnded);
  co_await Until([this] { return _isSplashLobbyEnded; });
}

void KW1PWSplashController::OnSplashLobbyEnded(Ref<SceneIdentifierData>) {
  _oldSplashScreen->OnLobbyExitEvent.Remove(this, &KW1PWSplashController::OnSplashLobbyEnded);
  Loader::Show("TEXT_LOADING");
  // Set last: it ends the wait in ShowOldSplash, and the loader already covers the screen by then.
  _isSplashLobbyEnded = true;
}

Routine KW1PWSplashController::UpdateLoadedSceneUI() {
  // Only one of the two instances is filled. The other stays empty, and by that
  // OnGamePlayStartsAfterPopUps plays the right entrance.
  if (_sceneToLoad == _seaLobbyID) {
    _seaLobbyInstance = SceneController::GetScene<SeaLobby>();
    if (_seaLobbyInstance) _seaLobbyInstance->UpdateMainLobbyUI();
  } else {
    _kw1Lobby = SceneController::GetScene<SceneMapGrid>();
    if (_kw1Lobby) _kw1Lobby->UpdateMainLobbyUI();
  }
  Loader::Hide();
  co_await NextFrame();
}

void KW1PWSplashController::OnGamePlayStartsAfterPopUps() {
  if (_seaLobbyInstance) _seaLobbyInstance->DoSeaScrollAnimation();
  if (_kw1Lobby) _kw1Lobby->DoAnimation();
}

}  // namespace lumo
