#include "app/scenes/scene_base.h"

#include "app/scenes/scene_controller.h"

namespace lumo {

REGISTER_TYPE(SceneIdentifierData)

void SceneBase::OnWake() {
  SetCameraActive(false);
  SetEventSystemActive(false);
  SetContentActive(false);
  SceneController::AddScene(this);
}

void SceneBase::Activate() {
  SetContentActive(true);
  SetCameraActive(true);
  SetEventSystemActive(true);
  Init();
  _isActivated = true;
}

void SceneBase::Deactivate() {
  SetContentActive(false);
  SetCameraActive(false);
  SetEventSystemActive(false);
  _isActivated = false;
}

void SceneBase::SetContentActive(bool active) {
  if (_contentGO) _contentGO->SetActive(active);
}

void SceneBase::SetCameraActive(bool active) {
  if (_mainCamera) _mainCamera->SetActive(active);
}

void SceneBase::SetEventSystemActive(bool active) {
  if (_eventSystem) _eventSystem->SetActive(active);
}

}  // namespace lumo
