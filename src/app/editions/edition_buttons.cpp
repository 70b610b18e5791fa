/*
 * Sets up the buttons that lead from one edition's lobby to the other. On waking, each button gets
 * the target edition's icon and its action behind the parental gate; UpdateButtonState later
 * decides whether it is visible. Georgian mode, once enabled, keeps the buttons hidden through
 * later updates.
 */
#include "app/editions/edition_buttons.h"

#include "app/editions/transition_popups.h"
#include "app/scenes/parent_buttons.h"
#include "framework/core/manager_app.h"

namespace lumo {

REGISTER_TYPE(MainLobbyPW)
REGISTER_TYPE(MainLobbyKW1)

// The picture on a button is that of the edition to which it leads.
static void ShowTarget(const ApplicationConfig& edition, const Ref<ButtonScale>& button) {
  // Without a target edition, front() would be undefined; the button keeps its picture.
  if (edition.TargetApplicationConfigList().empty()) return;
  button->transform->Find("Icon")->Get<Image>()->sprite =
      edition.TargetApplicationConfigList().front()->AppDisplayIcon();
}

void MainLobbyPW::OnWake() {
  ShowTarget(*ApplicationConfig(), _toNewAppButton);
  PutBehindGate(_toNewAppButton, [] { PWToKW1TransitionPopup::Activate(false); });
}

void MainLobbyPW::UpdateButtonState() {
  // Also hidden when there is no store address to lead to.
  _toNewAppButton->SetActive(!isGeorgianMode && !ManagerApp::Config()->GetStoreUrl().empty());
  if (_newHeaderImageGO) _newHeaderImageGO->SetActive(false);
}

void MainLobbyPW::EnableGeorgianState() {
  isGeorgianMode = true;
  DisableButtons();
}

void MainLobbyKW1::OnWake() {
  for (auto& button : {_supportButtonLarge, _supportButtonSmall}) {
    if (!button) continue;
    ShowTarget(*ApplicationConfig(), button);
    // The lambda holds its own reference to the data and doesn't need this lobby.
    PutBehindGate(button, [data = _activeKWTOpwData] { KW1ToPWPopup::Activate(data, false); });
  }
}

void MainLobbyKW1::UpdateButtonState() {
  if (_newHeaderImageGO) _newHeaderImageGO->SetActive(true);
  bool isWanted = _activeKWTOpwData->ShowSupportButton() && _activeKWTOpwData->ShowAsMainButton();
  // Both go off before the large one is shown: where both fields hold the same button, the reverse
  // order would hide it again.
  DisableButtons();
  if (_supportButtonLarge) _supportButtonLarge->SetActive(isWanted && !isGeorgianMode);
}

void MainLobbyKW1::DisableButtons() {
  for (auto& button : {_supportButtonLarge, _supportButtonSmall})
    if (button) button->SetActive(false);
}

void MainLobbyKW1::EnableGeorgianState() {
  isGeorgianMode = true;
  DisableButtons();
}

}  // namespace lumo
