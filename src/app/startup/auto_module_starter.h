#pragma once

#include "framework/core/game_controller_base.h"
#include "toolkit/catalogue/module_grid_panel.h"

namespace lumo {

// Lets a module's shared scene run on its own: it shows the module's games and does what the lobby does otherwise. A
// scene that is opened alone gets one of them, if it has none: see PlayModuleAlone.
class AutoModuleStarter : public Component {
  FIELDS(Component, _spawnParentTR, _exitButtonTemplate, _scrollCanvas, _moduleViewData, _modules)
  void OnFirstFrame() override;
  void OnStartModuleGame_ButtonClick(std::shared_ptr<IModuleViewStartData> viewStartData,
                                     std::shared_ptr<IModuleStartData> startData);
  void SetCameraActive(bool active);
  void SetEventSystemActive(bool active);
  static std::string GetError(const std::string& component, const std::string& sceneName);

 private:
  Routine Start();
  Routine StartGame(std::shared_ptr<IModuleStartData> startData);
  Ref<ModuleViewData> FirstModuleOf(const std::string& scene) const;
  void OnGameplayStart();
  void OnGameplaySceneUnload();

  Ref<Transform> _spawnParentTR;  // of the panel
  Ref<AbstractExitButton> _exitButtonTemplate;
  Ref<Canvas> _scrollCanvas;
  Ref<GameControllerBase> _gameController;
  Ref<Camera> _mainCamera;
  Ref<EventSystem> _eventSystem;
  Ref<ModuleData> _moduleData;
  Ref<ModuleViewData> _moduleViewData;  // without it, the first of these that has the controller's scene
  Ref<ModuleViewCollection> _modules;
  Ref<ModuleGridPanelBase> _itemGridLobby;
};

// For a scene that was opened alone. Where no module's controller waits for a lobby, it does nothing.
void PlayModuleAlone();

// Tells in the log when the screen gets another shape. No scene uses it yet.
class AutoScale : public Component {
  FIELDS(Component, aspect)
  float aspect = 0;
  void OnUpdate() override;
};

}  // namespace lumo
