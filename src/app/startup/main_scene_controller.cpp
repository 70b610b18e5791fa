/*
 * On waking, registers the main scene, then picks a splash loader and hands it the start of the
 * app.
 */
#include "app/startup/main_scene_controller.h"

#include "app/scenes/scene_controller.h"

namespace lumo {

REGISTER_TYPE(MainSceneController)

void MainSceneController::OnWake() {
  SceneController::AddScene(this);
  InitializeSceneLoader();
}

void MainSceneController::Deactivate() {
  SetCameraActive(false);
  SetEventSystemActive(false);
  _isActivated = false;
}

void MainSceneController::InitializeSceneLoader() {
  Ref<SplashScreenLoader> chosen = ChooseLoader();
  if (!chosen) Log::Error("No Splash Loader Found");
  // When nothing is chosen, a loader already set in _activeSplashLoader stays in use, though the
  // error is logged.
  if (chosen) _activeSplashLoader = chosen;
  if (_activeSplashLoader) _activeSplashLoader->InitializeSplashScreen(this);
}

Ref<SplashScreenLoader> MainSceneController::ChooseLoader() const {
  auto isSaved = [&](const Ref<SceneIdentifierData>& lobby) {
    return lobby && SavedMapName.GetValue() == lobby->SceneName();
  };
  auto servesThisEdition = [&](const Ref<SplashScreenLoader>& loader) {
    return loader && loader->ApplicationConfig() == _applicationConfig->CurrentConfig();
  };
  // A saved lobby goes before the edition. Without one, _kw1PWSplashLoader is asked first and wins
  // if both loaders serve the current edition.
  if (isSaved(_seaLobbyID)) return _defaultSplashLoader;
  if (isSaved(_kwLobbyID)) return _kw1SplashLoader;
  if (servesThisEdition(_kw1PWSplashLoader)) return _kw1PWSplashLoader;
  if (servesThisEdition(_defaultSplashLoader)) return _defaultSplashLoader;
  return nullptr;
}

}  // namespace lumo
