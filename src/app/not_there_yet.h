#pragma once

#include "app/scenes/scene_base.h"

// What the start-up and the lobbies call and the app doesn't have yet. Each answers as if there were nothing to show or
// do. What gets built leaves this file.

namespace lumo {

// The mini-games edition's own lobby.
class SceneMapGrid : public SceneBase {
  FIELDS(SceneBase)
  void UpdateMainLobbyUI() {}
  void DoAnimation() {}
};

}  // namespace lumo
