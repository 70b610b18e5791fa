#pragma once

#include "app/scenes/lobby_extension.h"

namespace lumo {

// The sea lobby's buttons for grown-ups.
class MainLobbyUI : public Component {
  FIELDS(Component, _applicationConfig, _mainLobbyUIExtensionList)
  void OnWake() override;
  void OnEnable() override { UpdateMainLobbyUI(); }
  void UpdateMainLobbyUI();

 private:
  Ref<ApplicationConfigProvider> _applicationConfig;
  std::vector<Ref<LobbyExtension>> _mainLobbyUIExtensionList;  // one per edition
  Ref<LobbyExtension> _mainLobbyUIExtension;
};

}  // namespace lumo
