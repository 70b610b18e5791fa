#pragma once

#include "engine/engine.h"

namespace lumo {

// The main scene's camera, event system and raycaster. A game scene may carry its own; they switch themselves off when
// it is loaded beside the main one.
class SharedSceneResources : public Component {
  FIELDS(Component, _mainCamera, _evenetSystem, _physics2DRaycaster, _arrayCanvases)
  static void SetPhysicsRaycasterActive(bool value);
  static Ref<Camera> MainCamera() { return _MainCamera; }
  static Ref<EventSystem> SharedEventSystem() { return _EventSystem; }
  void OnWake() override;

 private:
  Ref<Camera> _mainCamera;
  Ref<EventSystem> _evenetSystem;
  Ref<WorldRaycaster> _physics2DRaycaster;
  std::vector<Ref<Canvas>> _arrayCanvases;  // they follow the main camera by themselves

  static inline Ref<SharedSceneResources> _instance;
  static inline Ref<WorldRaycaster> _Physics2DRaycaster;
  static inline Ref<Camera> _MainCamera;
  static inline Ref<EventSystem> _EventSystem;
};

}  // namespace lumo
