#pragma once

#include "framework/core/game_controller_base.h"

namespace lumo::Educational {

// Runs the modules with the guide. Each of their tiles is a lobby of games; this opens it and owns the way out of it.
class MathGamesController : public GameControllerBaseOf<ModuleStartData> {
  FIELDS(GameControllerBase)
  void StartModuleGameplay(const std::shared_ptr<ModuleStartData>& moduleStartData) override;

 private:
  Routine OpenLobby();
  void OnGameExit();
  void OnMusicGameEnds();
};

}  // namespace lumo::Educational
