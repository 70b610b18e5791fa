#include "app/sea_lobby/main_lobby_ui.h"

#include "account/promotion/geo_promotion_popup.h"
#include "account/sign_in/manager_registration.h"
#include "app/editions/toddler_modes.h"

namespace lumo {

REGISTER_TYPE(MainLobbyUI)

void MainLobbyUI::OnWake() {
  _mainLobbyUIExtension = LobbyExtension::ChooseActive(_mainLobbyUIExtensionList, _applicationConfig);
  ConnectButtons({});
  PutBehindGate(_aboutUSButton, [] { GeoPromotionPopup::Activate(true, false); });
  UpdateRateButtonState();
  ManagerRegistration::SignInStatusChangeEvent.Add(this, &MainLobbyUI::UpdateMainLobbyUI);
}

void MainLobbyUI::UpdateMainLobbyUI() {
  if (_mainLobbyUIExtension) _mainLobbyUIExtension->UpdateButtonState();
  if (AppGeorgianMode::IsSwitchedOn()) EnableGeorginaAboutUsButton();
}

void MainLobbyUI::EnableGeorginaAboutUsButton() {
  _aboutUSButton->SetActive(true);
  if (_mainLobbyUIExtension) _mainLobbyUIExtension->EnableGeorgianState();
}

}  // namespace lumo
