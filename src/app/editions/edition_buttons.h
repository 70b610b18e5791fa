#pragma once

#include "app/editions/hand_over_state.h"
#include "app/scenes/lobby_extension.h"
#include "framework/ui/buttons/button_scale.h"

// A lobby's way to the other edition, behind the gate. The buttons are hidden until their set is the chosen one.

namespace lumo {

class MainLobbyPW : public LobbyExtension {
  FIELDS(LobbyExtension, _toNewAppButton, _newHeaderImageGO)
  void UpdateButtonState() override;
  void DisableButtons() override { _toNewAppButton->SetActive(false); }
  void EnableGeorgianState() override;
  void OnWake() override;

 private:
  Ref<ButtonScale> _toNewAppButton;
  Ref<SceneObject> _newHeaderImageGO;
  bool isGeorgianMode = false;
};

class MainLobbyKW1 : public LobbyExtension {
  FIELDS(LobbyExtension, _supportButtonLarge, _supportButtonSmall, _newHeaderImageGO, _activeKWTOpwData)
  void UpdateButtonState() override;
  void DisableButtons() override;
  void EnableGeorgianState() override;
  void OnWake() override;

 private:
  Ref<ButtonScale> _supportButtonLarge, _supportButtonSmall;  // each may be absent, or both the same
  Ref<SceneObject> _newHeaderImageGO;
  Ref<KW1ToPWData> _activeKWTOpwData;
  bool isGeorgianMode = false;
};

}  // namespace lumo
