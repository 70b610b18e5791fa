#include "framework/core/shared_scene_resources.h"

namespace lumo {

REGISTER_TYPE(SharedSceneResources)

void SharedSceneResources::SetPhysicsRaycasterActive(bool value) {
  if (_Physics2DRaycaster) _Physics2DRaycaster->SetEnabled(value);
}

void SharedSceneResources::OnWake() {
  if (!_instance) {
    _instance = this;
    _MainCamera = _mainCamera;
    _EventSystem = _evenetSystem;
    _Physics2DRaycaster = _physics2DRaycaster;
    return;
  }
  if (_mainCamera) _mainCamera->SetActive(false);
  if (_evenetSystem) _evenetSystem->SetActive(false);
  if (_physics2DRaycaster) _physics2DRaycaster->SetEnabled(false);
  Destroy(Ref<Component>(this));
}

}  // namespace lumo
