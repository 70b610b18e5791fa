/*
 * Turns a mode on only in the editions it lists, and lets it run only with a listed lobby and its
 * own consent.
 */
#include "app/editions/application_mode.h"

#include "app/startup/app_controller.h"

namespace lumo {

void ApplicationMode::SetDataAndInitialize(const Ref<AppController>& appController,
                                           const Ref<BuildVersionData>& activeAppVersionData) {
  _isModeInitialized = Utils::Contains(_compatibleVersionDataList, activeAppVersionData);
  SetActive(_isModeInitialized);
  // Must be set before Initialize, which may already use appController().
  _appController = appController;
  if (_isModeInitialized) Initialize();
}

bool ApplicationMode::CanActivate(const Ref<SceneIdentifierData>& compatibleScene) const {
  return _isModeInitialized && CanActivateMode() && Utils::Contains(_compatibleSceneList, compatibleScene);
}

}  // namespace lumo
