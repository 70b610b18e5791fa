#pragma once

#include "app/grid_lobby/grid_lobby.h"
#include "app/scenes/game_lobby.h"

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

// The second lobby: all games of all modules.
class GridLobbyController : public GameLobby {
  FIELDS(GameLobby, _innerLobbyPhone, _innerLobbyTablet, _moduleSettings, _mainLobbyType, _noInternetValidator)

  void Init() override;
  void Activate() override;
  const Ref<GridLobby>& ActiveInnerLobby() const { return _activeInnerLobby; }
  void SetSelectedModule(const Ref<ModuleViewData>& module) { _activeInnerLobby->SetSelectedModule(module); }
  void UpdateUI();

  void OnStartModuleGameEvent(std::shared_ptr<IModuleStartData> start);
  void OnHomeButtonClickEvent();

 private:
  Ref<GridLobby> GetActiveInnerLobby(MobileDeviceType deviceType);
  void RefuseComingSoon();
  bool IsLaidOut() const override { return _activeInnerLobby->IsReady(); }
  void OnMainLobbyEnd(bool isOpen, Ref<SceneBase> lobby);  // of the way home

  Ref<GridLobby> _innerLobbyPhone, _innerLobbyTablet, _activeInnerLobby;
  Ref<ModuleViewSettings> _moduleSettings;
  Ref<SceneIdentifierData> _mainLobbyType;
  Ref<NoInternetValidator> _noInternetValidator;
};

}  // namespace lumo
