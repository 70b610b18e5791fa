#pragma once

#include "app/scenes/lobby_extension.h"
#include "app/scenes/parent_buttons.h"

namespace lumo {

// The sea lobby's buttons for grown-ups.
class MainLobbyUI : public ParentButtons {
  FIELDS(ParentButtons, _applicationConfig, _mainLobbyUIExtensionList, _aboutUSButton)
  void OnWake() override;
  void OnEnable() override { UpdateMainLobbyUI(); }
  void UpdateMainLobbyUI();

 private:
  void EnableGeorginaAboutUsButton();

  Ref<ApplicationConfigProvider> _applicationConfig;
  std::vector<Ref<LobbyExtension>> _mainLobbyUIExtensionList;  // one per edition
  Ref<LobbyExtension> _mainLobbyUIExtension;
  Ref<ButtonScale> _aboutUSButton;
};

}  // namespace lumo
