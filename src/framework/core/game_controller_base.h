#pragma once

#include "framework/core/json_handler.h"
#include "framework/core/module_data.h"
#include "framework/ui/buttons/exit_buttons.h"

namespace lumo {

// However a module ends, its music, loops and voices stop before anybody hears of it. Only single sounds of the app's
// own library ring out, such as the goodbye.
struct ModuleEndEvent : Event<Ref<ModuleGameData>, Ref<ModuleData>> {
  void Raise(Ref<ModuleGameData> game, Ref<ModuleData> module) const;
  void operator()(Ref<ModuleGameData> game, Ref<ModuleData> module) const { Raise(game, module); }
};

// Runs a module's games. It stands in the module's shared scene and reports to the one lobby that started it.
class GameControllerBase : public Component {
  FIELDS(Component, _loadGameDelay, _mainCamera, _eventSystem)
  METHODS(Component, SetMainCameraActive, SetEventSystemActive)
  Event<Ref<ModuleGameData>, Ref<ModuleData>> FinishLoadingSceneEvent;  // the lobby may hide itself
  Event<Ref<ModuleGameData>, Ref<ModuleData>> StartGameplayEvent;       // play has begun
  Event<Ref<ModuleGameData>, Ref<ModuleData>, GameParameterBuilder> ExitFromGameplayEvent;
  ModuleEndEvent UnloadGameplaySceneEvent;  // the lobby may come back

  virtual void StartGame(const std::shared_ptr<IModuleStartData>& moduleStartData) = 0;
  virtual void Initialize(const Ref<ModuleData>& moduleData, const Ref<AbstractExitButton>& abstractExitButton) {
    _moduleData = moduleData;
    _exitButtonTemplate = abstractExitButton;
    _isInitialized = true;
  }
  const Ref<ModuleData>& ModuleIdentifier() const { return _moduleData; }
  const Ref<ModuleGameData>& ActiveGame() const { return _activeModuleGame; }
  const Ref<AbstractExitButton>& ExitButtonTemplate() const { return _exitButtonTemplate; }
  void SetMainCameraActive(bool value);
  void SetEventSystemActive(bool value);

 protected:
  // For a controller that may be gone when the lobby is told: the call that is returned takes the listeners along.
  std::function<void()> TakeUnloadEvent();
  void UnloadOwnScene();  // and tells the lobby afterwards

  Ref<ModuleData> _moduleData;
  Ref<AbstractExitButton> _exitButtonTemplate, _exitButtonInstance;
  Ref<Camera> _mainCamera;  // of the shared scene, as is the next one; both may be missing
  Ref<EventSystem> _eventSystem;
  float _loadGameDelay = 0.3f;
  Ref<ModuleGameData> _activeModuleGame;
  bool _isInitialized = false;
};

// For the kind of start request that the module takes; another kind is an error of the lobby's and throws.
template <class T>
class GameControllerBaseOf : public GameControllerBase {
 public:
  void StartGame(const std::shared_ptr<IModuleStartData>& moduleStartData) override {
    if (!moduleStartData) {
      Log::Error("Passed " + StringUtils::Colorize("IModuleStartData", "red", true) + " cannot be null");
      return;
    }
    auto request = std::dynamic_pointer_cast<T>(moduleStartData);
    if (!request) throw std::bad_cast();
    StartModuleGameplay(request);
  }
  virtual void StartModuleGameplay(const std::shared_ptr<T>& moduleStartData) = 0;
};

}  // namespace lumo
