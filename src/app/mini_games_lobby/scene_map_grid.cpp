/*
 * Runs a lobby that picks a phone or tablet layout, shows a start screen on its first activation
 * and launches the game that is tapped. Init prepares the module data, keeps one panel and
 * connects its start event; Activate then puts the start screen in front of the grid. Taps on
 * tiles and calls to OnGamePlayButtonClick meet in OnStartModuleGameEvent, which builds the data
 * for loading.
 */
#include "app/mini_games_lobby/scene_map_grid.h"

#include "framework/core/analytics/analytics_manager.h"
#include "framework/ui/audio/manager_sounds.h"

namespace lumo {

REGISTER_TYPE(PanelGrid)
REGISTER_TYPE(SceneMapGrid)

void PanelGrid::Init(StartAxis startAxis, const Ref<ModuleViewData>& module) {
  _gameCategoryPanel->Init(startAxis, module);
  ConnectButtons({.rate = "t_p_r", .share = "t_p_s", .settings = "t_p_set"});
  UpdateRateButtonState();
}

void SceneMapGrid::Init() {
  if (_isInitialized) return;
  SceneBase::Init();
  _isInteractable = true;
  // Has to precede the panel's Init, which reads the game list at once.
  _moduleViewData->Initialize(_applicationConfig);
  _activeGridPanel = GetActivePanelGrid();
  _activeGridPanel->Init(_startAxis, _moduleViewData);
  _activeGridPanel->GameCategoryPanel()->StartModuleGameEvent = {this, &SceneMapGrid::OnStartModuleGameEvent};
}

Ref<PanelGrid> SceneMapGrid::GetActivePanelGrid() {
  constexpr float largestPhone = 6.5f;  // inches
  int longer = std::max(Screen::Width(), Screen::Height()), shorter = std::min(Screen::Width(), Screen::Height());
  // Both tests must hold. A 2048 x 1536 screen of 9.7 inches is a tablet; one of 2400 x 1080 and
  // 6.7 inches is a phone, since 2400 is not below 2160.
  bool isTablet = longer < 2 * shorter && Utils::DeviceDiagonalSizeInInches() > largestPhone;
  // The layout that isn't chosen is destroyed for good, so the choice can't be made again later;
  // the guard in Init keeps it to one call.
  Destroy(Ref<SceneObject>((isTablet ? _phoneGridPanel : _tabletGridPanel)->object));
  Ref<PanelGrid> chosen = isTablet ? _tabletGridPanel : _phoneGridPanel;
  chosen->SetActive(true);
  return chosen;
}

void SceneMapGrid::Activate() {
  SceneBase::Activate();
  InitializeStartScene();
  SharedAnalyticsManager::SetScene("kw_lobby_type",
                                   _startAxis == StartAxis::Vertical ? "grid_vertical" : "grid_horizontal");
}

void SceneMapGrid::InitializeStartScene() {
  // The exchange sets the flag and returns its old value, so later activations leave the grid as
  // it is.
  if (std::exchange(_isStartSceneUsed, true)) return;
  _sceneStart->SetActive(true);
  _sceneStart->OnStartButtonClick = {this, &SceneMapGrid::OnStartButtonClick};
  _gridGO->SetActive(false);
}

void SceneMapGrid::OnStartButtonClick() {
  _sceneStart->SetActive(false);
  _gridGO->SetActive(true);
}

void SceneMapGrid::OnGamePlayButtonClick(const Ref<ModuleViewGameData>& game) {
  // No tile was tapped on this path, so the click position is zero.
  OnStartModuleGameEvent(ModuleViewStartData(game, _moduleViewData, {}));
}

void SceneMapGrid::OnStartModuleGameEvent(const IModuleViewStartData& tapped) {
  if (!_isInteractable) return;
  ManagerSounds::PlayEffect("fx_cartoonsuccess1");
  StartLoadingModuleGame(std::make_shared<ModuleStartData>(
      tapped.ModuleViewGame()->ModuleGameData(), tapped.ModuleViewData()->ModuleData(), tapped.ClickPosition()));
}

void SceneMapGrid::OnExitFromGameplay() {
  // Ends the nudging and puts the tiles back to their own scale before the base class handles the
  // exit.
  _activeGridPanel->GameCategoryPanel()->Hide();
  GameLobby::OnExitFromGameplay();
}

}  // namespace lumo
