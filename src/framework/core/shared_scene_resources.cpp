#include "framework/core/shared_scene_resources.h"

namespace lumo {

REGISTER_TYPE(SharedSceneResources)

void SharedSceneResources::SetPhysicsRaycasterActive(bool value) {
  if (_instance && _instance->_physics2DRaycaster) _instance->_physics2DRaycaster->SetEnabled(value);
}

void SharedSceneResources::OnWake() {
  if (!_instance) {
    _instance = this;
    return;
  }
  if (_mainCamera) _mainCamera->SetActive(false);
  if (_evenetSystem) _evenetSystem->SetActive(false);
  if (_physics2DRaycaster) _physics2DRaycaster->SetEnabled(false);
  Destroy(Ref<Component>(this));
}

}  // namespace lumo
