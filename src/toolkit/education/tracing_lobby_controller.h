#pragma once

#include "engine/engine.h"

namespace lumo {

// Where the child chooses a letter to trace: one panel for phones, one for tablets.
class TracingLobbyController : public Component {
  FIELDS(Component, GO_Lobby_iPad, GO_Lobby_iPhone)
  METHODS(Component, Trigger_ButtonClick_Exit)
  Ref<SceneObject> GO_Lobby_iPad, GO_Lobby_iPhone;
  Callback<> CallBack_ExitGame;

  Ref<SceneObject> GetActiveLobbyPanel();  // that of this device; the other one is destroyed
  void DisableTracingLobby() { _activeLobby->SetActive(false); }
  void ActivateTracingLobby() { _activeLobby->SetActive(true); }
  void Trigger_ButtonClick_Exit();
  void OnFirstFrame() override;

 private:
  Ref<SceneObject> _activeLobby;
};

}  // namespace lumo
