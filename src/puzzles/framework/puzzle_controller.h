#pragma once

#include "framework/core/game_controller_base.h"

namespace lumo::Puzzles {

// Leads from the lobby to an island's map and back.
class RoreDiziroController : public GameControllerBaseOf<ModuleStartData> {
  FIELDS(GameControllerBase)
  void StartModuleGameplay(const std::shared_ptr<ModuleStartData>& moduleStartData) override;

 private:
  void LoadPuzzle();
  Routine OpenMap();
  void OnMinGameEnd();
  void UnLoadLevel();
};

// Animal care differs in its map's level alone.
class AnimalsController : public RoreDiziroController {
  FIELDS(RoreDiziroController)
};

// Starts a map whose scene was opened without a module, as by `make shot`.
class PuzzleEditorRunner : public Component {
  FIELDS(Component, _abstractExitButton, _moduleData, _moduleGame)
  void OnFirstFrame() override;

 private:
  Ref<AbstractExitButton> _abstractExitButton;
  Ref<ModuleData> _moduleData;
  Ref<ModuleGameData> _moduleGame;
};

}  // namespace lumo::Puzzles
