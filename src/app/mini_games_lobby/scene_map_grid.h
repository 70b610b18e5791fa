#pragma once

#include "app/mini_games_lobby/game_category_panel.h"
#include "app/mini_games_lobby/start_screen.h"
#include "app/scenes/game_lobby.h"
#include "app/scenes/parent_buttons.h"

namespace lumo {

// One layout of the lobby, for phones or for tablets: the tiles and the buttons for parents.
class PanelGrid : public ParentButtons {
  FIELDS(ParentButtons, _gameCategoryPanel)
  void Init(StartAxis startAxis, const Ref<ModuleViewData>& module);
  const Ref<lumo::GameCategoryPanel>& GameCategoryPanel() const { return _gameCategoryPanel; }

 private:
  Ref<lumo::GameCategoryPanel> _gameCategoryPanel;
};

// The mini-games edition's own lobby: a start screen, once in a run, and then up to fifteen games.
class SceneMapGrid : public GameLobby {
  FIELDS(GameLobby, _moduleViewData, _phoneGridPanel, _tabletGridPanel, _startAxis, _applicationConfig, _sceneStart,
         _gridGO)
  METHODS(GameLobby, OnGamePlayButtonClick)
  void Init() override;
  void Activate() override;
  void OnExitFromGameplay() override;
  void OnGamePlayButtonClick(const Ref<ModuleViewGameData>& game);
  void OnStartModuleGameEvent(const IModuleViewStartData& tapped);
  // The loaders ask every lobby for these; this one waits for its start button.
  void UpdateMainLobbyUI() {}
  void DoAnimation() {}

 private:
  Ref<PanelGrid> GetActivePanelGrid();
  void InitializeStartScene();
  void OnStartButtonClick();

  Ref<ModuleViewData> _moduleViewData;
  Ref<PanelGrid> _phoneGridPanel, _tabletGridPanel, _activeGridPanel;
  StartAxis _startAxis = StartAxis::Horizontal;
  Ref<ApplicationConfig> _applicationConfig;
  Ref<SceneStart> _sceneStart;
  Ref<SceneObject> _gridGO;  // all that the start screen stands in place of
  bool _isStartSceneUsed = false;
};

}  // namespace lumo
