#pragma once

#include "framework/core/scene_reference.h"

namespace lumo {

// Names a scene of the app: content/data/lobbies/<name>.json. Scenes are the same when they are the same asset.
class SceneIdentifierData : public DataAsset {
  FIELDS(DataAsset, _sceneReference)
  const std::string& SceneName() const { return _sceneReference.SceneName(); }
  bool IsLoaded = false;

 private:
  SceneReference _sceneReference;
};

// The controller of a lobby or splash scene, one in each. It hides its scene when it wakes; SceneController shows it.
class SceneBase : public Component {
  FIELDS(Component, _currentSceneIdentifier, _contentGO, _mainCamera, _eventSystem)
  Event<> OnLobbyStartEvent;
  Event<Ref<SceneIdentifierData>> OnLobbyExitEvent;

  void OnWake() override;
  void OnDestroy() override { _isInitialized = false; }
  virtual void Init() { _isInitialized = true; }
  virtual void Activate();
  virtual void Deactivate();
  virtual void SetContentActive(bool active);
  virtual void SetCameraActive(bool active);
  virtual void SetEventSystemActive(bool active);

  void InvokeOnLobbyStartEvent() { OnLobbyStartEvent.Raise(); }
  void InvokeOnLobbyExitEvent(const Ref<SceneIdentifierData>& sceneIdentifier) {
    OnLobbyExitEvent.Raise(sceneIdentifier);
  }

  const Ref<SceneIdentifierData>& currentSceneID() const { return _currentSceneIdentifier; }
  bool IsInitialized() const { return _isInitialized; }
  bool IsActivated() const { return _isActivated; }

 protected:
  Ref<SceneIdentifierData> _currentSceneIdentifier;
  Ref<SceneObject> _contentGO;
  Ref<Camera> _mainCamera;
  Ref<EventSystem> _eventSystem;
  bool _isInitialized = false, _isActivated = false;
};

}  // namespace lumo
