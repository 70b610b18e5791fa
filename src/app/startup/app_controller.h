#pragma once

#include "app/editions/application_mode.h"
#include "app/startup/main_scene_controller.h"
#include "framework/core/core_variable.h"
#include "framework/core/server/server_data_load_manager.h"
#include "toolkit/catalogue/module_view_data.h"

namespace lumo {

// The lobbies' music, and whether they wear their winter look.
class AppAudioController : public Component {
  FIELDS(Component, _lobbySound, _kw1Sound, _musicVolume, _winterModeState, _newYearSound, _winterModeStatePref)
  void Initialize(bool useKW1LobbySound);
  void PlayMainLobbySoundInBackGround(float fadeTime);
  void StopMainLobbySound(float fadeTime);

 private:
  Routine WaitForWinterSwitch();

  Ref<StringVariable> _lobbySound, _kw1Sound;
  Ref<FloatVariable> _musicVolume;
  Ref<BooleanVariable> _winterModeState;
  std::string _newYearSound = "music_newyear";
  PersistentBoolean _winterModeStatePref{"winter_mode_state", false};
};

// Pop-ups that follow other pop-ups.
class AppPopUpController : public Component {
  FIELDS(Component, _initData)
  const Ref<ServerInitData>& InitData() const { return _initData; }
  void OnSettingsPopUpClose();
  void OnSignButtonClick(const Ref<Transform>& clickedElement, Callback<> onParentalPass);
  void OnWake() override;
  void OnUpdate() override { TellOfLoss(); }

 private:
  void TellOfLoss();

  Ref<ServerInitData> _initData;
  bool _hasToldOfLoss = false;
};

// Brings the app up: services, the first lobby, the edition's pop-ups, and then the child may play.
class AppController : public Component {
  FIELDS(Component, _appAudioController, _appPopUpController, _serverDataLoadManager, _applicationConfigProvider,
         _appVersionConfig, _applicationModesList, _mainSceneController, _defaultMode, _moduleSettings)
  METHODS(Component, OnGamePlayStartsAfterPopUps)
  Ref<ModuleViewData> GameToJump;  // opens right after the pop-ups
  bool CanShowNewGamePopups = false;

  void ShowOtherPopups(bool playAudio);  // where each edition's chain of pop-ups ends
  void ShowTemporaryPopUps(bool playAudio);
  void ContinueToSeaLobby(bool openGridLobby, Ref<ModuleViewData> moduleToMove);
  void OnGamePlayStartsAfterPopUps() { _activeSplashLoader->OnGamePlayStartsAfterPopUps(); }

  void OnWake() override;
  void OnFirstFrame() override;

 private:
  Routine WaitForSystemInitialization();
  void UpdateSavedScene();
  void SetActiveApplicatonMode();
  Routine OnSystemInitializationWaitingEnd();

  Ref<AppAudioController> _appAudioController;
  Ref<AppPopUpController> _appPopUpController;
  Ref<ServerDataLoadManager> _serverDataLoadManager;
  Ref<ApplicationConfigProvider> _applicationConfigProvider;
  Ref<BuildVersionConfig> _appVersionConfig;
  std::vector<Ref<ApplicationMode>> _applicationModesList;  // the first that fits is used
  Ref<MainSceneController> _mainSceneController;
  Ref<ApplicationMode> _defaultMode, _activeApplicationMode;
  Ref<ModuleViewSettings> _moduleSettings;
  Ref<SplashScreenLoader> _activeSplashLoader;
};

}  // namespace lumo
