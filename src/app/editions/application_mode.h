#pragma once

#include "app/editions/build_version.h"
#include "app/scenes/scene_base.h"

namespace lumo {

class AppController;

// Decides, for one edition and the lobby that opened, what the app does right after its start.
class ApplicationMode : public Component {
  FIELDS(Component, _compatibleVersionDataList, _compatibleSceneList)
  void SetDataAndInitialize(const Ref<AppController>& appController, const Ref<BuildVersionData>& activeAppVersionData);
  bool CanActivate(const Ref<SceneIdentifierData>& compatibleScene) const;

  virtual void Initialize() = 0;
  virtual bool CanActivateMode() const = 0;
  virtual void UpdateModeState() = 0;
  virtual void Activate() = 0;  // ends in AppController::ShowOtherPopups

 protected:
  const Ref<AppController>& appController() const { return _appController; }

 private:
  Ref<AppController> _appController;
  std::vector<Ref<BuildVersionData>> _compatibleVersionDataList;
  std::vector<Ref<SceneIdentifierData>> _compatibleSceneList;  // first lobbies with which it can run
  bool _isModeInitialized = false;
};

}  // namespace lumo
