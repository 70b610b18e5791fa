#include "toolkit/education/tracing_lobby_controller.h"

#include "framework/ui/audio/manager_sounds.h"
#include "framework/ui/utils.h"

namespace lumo {

REGISTER_TYPE(TracingLobbyController)

void TracingLobbyController::OnFirstFrame() {
  ManagerSounds::PlayBackground("music_tropic", 1, 0, 0.25f);
  _activeLobby = GetActiveLobbyPanel();
  ActivateTracingLobby();
}

Ref<SceneObject> TracingLobbyController::GetActiveLobbyPanel() {
  bool isPhone = Utils::GetDeviceType() == MobileDeviceType::PHONE;
  Destroy(isPhone ? GO_Lobby_iPad : GO_Lobby_iPhone);
  return isPhone ? GO_Lobby_iPhone : GO_Lobby_iPad;
}

void TracingLobbyController::Trigger_ButtonClick_Exit() {
  ManagerSounds::PlayEffect("fx_page14");
  CallBack_ExitGame();
}

}  // namespace lumo
