#pragma once

#include "engine/engine.h"

namespace lumo {

// The main scene's camera, event system and raycaster. A game scene may carry its own; they switch themselves off when
// it is loaded beside the main one. Canvases follow the main camera by themselves.
class SharedSceneResources : public Component {
  FIELDS(Component, _mainCamera, _evenetSystem, _physics2DRaycaster)
  static void SetPhysicsRaycasterActive(bool value);
  void OnWake() override;

 private:
  Ref<Camera> _mainCamera;
  Ref<EventSystem> _evenetSystem;
  Ref<WorldRaycaster> _physics2DRaycaster;
  static inline Ref<SharedSceneResources> _instance;
};

}  // namespace lumo
