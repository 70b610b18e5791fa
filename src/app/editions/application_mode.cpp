#include "app/editions/application_mode.h"

#include "app/startup/app_controller.h"
#include "framework/core/analytics/analytics_manager.h"
#include "framework/core/lumo_plugins.h"
#include "framework/ui/popups/loader.h"

namespace lumo {

REGISTER_TYPE(KWToPWTransferMode)

void ApplicationMode::SetDataAndInitialize(const Ref<AppController>& appController,
                                           const Ref<BuildVersionData>& activeAppVersionData) {
  _isModeInitialized = Utils::Contains(_compatibleVersionDataList, activeAppVersionData);
  SetActive(_isModeInitialized);
  _appController = appController;
  if (_isModeInitialized) Initialize();
}

bool ApplicationMode::CanActivate(const Ref<SceneIdentifierData>& compatibleScene) const {
  return _isModeInitialized && CanActivateMode() && Utils::Contains(_compatibleSceneList, compatibleScene);
}

void KWToPWTransferMode::Activate() {
  Loader::Hide();
  AnalyticsManager::SetProperty("app", "KW1");
  appController()->CanShowNewGamePopups = true;
  appController()->ShowOtherPopups(false);
  RemoveOldPWData();
}

void KWToPWTransferMode::RemoveOldPWData() {
  if (_pwConfig) LumoPlugins::WriteSharedString(_pwConfig->UserSignInStatusKey(), "");
}

}  // namespace lumo
