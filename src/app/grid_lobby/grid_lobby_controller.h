#pragma once

#include "app/grid_lobby/grid_lobby.h"
#include "app/scenes/scene_base.h"
#include "framework/core/core_variable.h"
#include "framework/core/game_controller_base.h"

namespace lumo {

// Says for some modules whether one of their games can be started now.
class ModuleValidatorBehaviour : public Component {
  FIELDS(Component, _moduleDataList)
  bool CanValidateModule(const Ref<ModuleData>& module) const { return Utils::Contains(_moduleDataList, module); }
  virtual bool Validate(const Ref<ModuleData>& module) = 0;

 private:
  std::vector<Ref<ModuleData>> _moduleDataList;
};

// For modules that need the network.
class NoInternetValidator : public ModuleValidatorBehaviour {
 public:
  bool Validate(const Ref<ModuleData>& module) override;
};

// The second lobby: all games of all modules. It loads a module's scene for the game that is tapped, steps aside while
// it is played, and comes back.
class GridLobbyController : public SceneBase {
  FIELDS(SceneBase, _innerLobbyPhone, _innerLobbyTablet, _moduleSettings, _mainLobbyType, _gameStartParticle,
         _exitButtonTemplate, _lobbySound, _musicVolume, _noInternetValidator)

  void Init() override;
  void Activate() override;
  const Ref<GridLobby>& ActiveInnerLobby() const { return _activeInnerLobby; }
  void SetSelectedModule(const Ref<ModuleViewData>& module) { _activeInnerLobby->SetSelectedModule(module); }
  void UpdateUI();

  void OnStartModuleGameEvent(std::shared_ptr<IModuleStartData> start);
  void OnHomeButtonClickEvent();
  void OnGameplayLoadFinished();
  void OnGameplayStart();
  void OnExitFromGameplay();
  void OnGameplaySceneUnload();

 private:
  Ref<GridLobby> GetActiveInnerLobby(MobileDeviceType deviceType);
  void RefuseComingSoon();
  void PlayParticleAnimation(Vec2 position);
  void StartLoadingModuleGame(const std::shared_ptr<IModuleStartData>& start);
  void OnModuleLoaded(const std::shared_ptr<IModuleStartData>& start);
  void OnModuleFailed();
  Routine WaitForLobby();
  void OnMainLobbyEnd(bool isOpen, Ref<SceneBase> lobby);  // of the way home
  void StopMainLobbySound(float fadeTime);
  void PlayMainLobbySoundInBackGround(float fadeTime);

  Ref<GridLobby> _innerLobbyPhone, _innerLobbyTablet, _activeInnerLobby;
  Ref<ModuleViewSettings> _moduleSettings;
  Ref<SceneIdentifierData> _mainLobbyType;
  Ref<ParticleSystem> _gameStartParticle;
  Ref<AbstractExitButton> _exitButtonTemplate;
  Ref<StringVariable> _lobbySound;
  Ref<FloatVariable> _musicVolume;
  Ref<NoInternetValidator> _noInternetValidator;
  Ref<GameControllerBase> _activeGameController;
  std::string _activeSceneName;
  bool _isInteractable = false;  // else taps on games and the way home are ignored
};

}  // namespace lumo
