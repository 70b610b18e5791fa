#include "app/sea_lobby/main_lobby_ui.h"

namespace lumo {

REGISTER_TYPE(MainLobbyUI)

void MainLobbyUI::OnWake() {
  _mainLobbyUIExtension = LobbyExtension::ChooseActive(_mainLobbyUIExtensionList, _applicationConfig);
}

void MainLobbyUI::UpdateMainLobbyUI() {
  if (_mainLobbyUIExtension) _mainLobbyUIExtension->UpdateButtonState();
}

}  // namespace lumo
