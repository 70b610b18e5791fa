#pragma once

#include "app/scenes/scene_base.h"
#include "framework/core/application_config.h"

namespace lumo {

class AppAudioController;
class MainSceneController;
class SceneMapGrid;
class SeaLobby;

// An animated splash. Its animation ends it.
class SplashLobby : public SceneBase {
  FIELDS(SceneBase)
  METHODS(SceneBase, Play, Trigger_Animation_Finish)
  void Play();  // the long form: says welcome in the end
  void Trigger_Animation_Finish() { InvokeOnLobbyExitEvent(currentSceneID()); }
  void OnWake() override;  // shows at once
};

// One that stands still until the lobby is there.
class StaticSplashLobby : public SceneBase {
  FIELDS(SceneBase)
};

// Shows the splash while the app starts, and opens the first lobby.
class SplashScreenLoader : public Component {
  FIELDS(Component, _appAudioController, _splashSceneIdentifier, _applicationConfig)
  void InitializeSplashScreen(const Ref<MainSceneController>& mainSceneController);

  virtual Ref<SceneIdentifierData> ActiveScene() const = 0;  // the lobby it opens
  virtual void OnAnySceneLoadEvent(Ref<SceneBase> splashLobby);
  virtual void OnSplashLobbyEnd(Ref<SceneIdentifierData> sceneIdentifier);
  virtual void OnApplicationStart() = 0;
  virtual Routine WaitForTargetScene() = 0;
  virtual Routine UpdateLoadedSceneUI() = 0;
  virtual void OnGamePlayStartsAfterPopUps() = 0;  // the lobby's own entrance

  const Ref<SceneIdentifierData>& SplashScene() const { return _splashSceneIdentifier; }
  const Ref<lumo::ApplicationConfig>& ApplicationConfig() const { return _applicationConfig; }

 protected:
  // Until it is there and shows; when it can't be loaded, a message says so and offers to try again.
  Routine OpenScene(Ref<SceneIdentifierData> scene);
  void UnloadSplashScene();

  Ref<AppAudioController> _appAudioController;
  Ref<SceneIdentifierData> _splashSceneIdentifier;
  Ref<lumo::ApplicationConfig> _applicationConfig;  // the edition it serves
  Ref<SceneBase> _splashLobby;
  Ref<MainSceneController> _mainScene;
};

// The sea lobby, after the splash.
class DefaultSplashController : public SplashScreenLoader {
  FIELDS(SplashScreenLoader, _seaLobbyID)
  Ref<SceneIdentifierData> ActiveScene() const override { return _seaLobbyID; }
  void OnSplashLobbyEnd(Ref<SceneIdentifierData> sceneIdentifier) override;
  void OnApplicationStart() override;
  Routine WaitForTargetScene() override;
  Routine UpdateLoadedSceneUI() override;
  void OnGamePlayStartsAfterPopUps() override;

 private:
  Routine StartMusic();

  Ref<SceneIdentifierData> _seaLobbyID;
  Ref<SeaLobby> _seaLobbyInstance;
  bool _isSplashLobbyEnded = false;
};

// The mini-games edition's own lobby, at once.
class KWSplashLoader : public SplashScreenLoader {
  FIELDS(SplashScreenLoader, _kw1LobbySceneID)
  Ref<SceneIdentifierData> ActiveScene() const override { return _kw1LobbySceneID; }
  void OnApplicationStart() override {}
  Routine WaitForTargetScene() override;
  Routine UpdateLoadedSceneUI() override;
  void OnGamePlayStartsAfterPopUps() override;

 private:
  Ref<SceneIdentifierData> _kw1LobbySceneID;
  Ref<SceneMapGrid> _kw1Lobby;
};

// Chooses between the two on the first launch and remembers it.
class KW1PWSplashController : public SplashScreenLoader {
  FIELDS(SplashScreenLoader, _seaLobbyID, _kw1LobbySceneID, _oldSplashScreenID, _sceneToLoad)
  Ref<SceneIdentifierData> ActiveScene() const override { return _sceneToLoad; }
  void OnApplicationStart() override {}
  Routine WaitForTargetScene() override;
  Routine UpdateLoadedSceneUI() override;
  void OnGamePlayStartsAfterPopUps() override;

 private:
  void ChooseLobby();
  Routine ShowOldSplash();
  void OnSplashLobbyEnded(Ref<SceneIdentifierData> sceneIdentifier);

  Ref<SceneIdentifierData> _seaLobbyID, _kw1LobbySceneID;
  Ref<SceneIdentifierData> _oldSplashScreenID;  // a second splash, before the sea
  Ref<SceneIdentifierData> _sceneToLoad;
  Ref<SeaLobby> _seaLobbyInstance;
  bool _isSplashLobbyEnded = false;
  Ref<SplashLobby> _oldSplashScreen;
  Ref<SceneMapGrid> _kw1Lobby;
};

}  // namespace lumo
