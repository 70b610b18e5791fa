#pragma once

#include "app/startup/splash_loaders.h"
#include "framework/core/persistent_variable.h"

namespace lumo {

// The main scene stays loaded for the whole run, its content shown under every other scene. It picks who opens the
// first lobby.
class MainSceneController : public SceneBase {
  FIELDS(SceneBase, _defaultSplashLoader, _kw1PWSplashLoader, _kw1SplashLoader, _applicationConfig, _seaLobbyID,
         _kwLobbyID, _activeSplashLoader, SavedMapName)
  PersistentString SavedMapName{"saved_map_name", ""};  // name of the lobby that opens at the start

  const Ref<SplashScreenLoader>& ActiveSplashLoader() const { return _activeSplashLoader; }
  void OnWake() override;
  void Deactivate() override;

 private:
  void InitializeSceneLoader();
  Ref<SplashScreenLoader> ChooseLoader() const;

  Ref<SplashScreenLoader> _defaultSplashLoader, _kw1PWSplashLoader, _kw1SplashLoader;
  Ref<ApplicationConfigProvider> _applicationConfig;
  Ref<SceneIdentifierData> _seaLobbyID, _kwLobbyID;
  Ref<SplashScreenLoader> _activeSplashLoader;
};

}  // namespace lumo
