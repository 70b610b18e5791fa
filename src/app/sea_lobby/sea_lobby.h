#pragma once

#include "app/scenes/scene_controller.h"
#include "app/sea_lobby/main_lobby_ui.h"
#include "app/sea_lobby/scroll_main_lobby.h"
#include "toolkit/minigame/child_helper.h"

namespace lumo {

// The app's first lobby: module icons that float on the sea. A tap opens the grid lobby on that module.
class SeaLobby : public SceneBase {
  FIELDS(SceneBase, _moduleSettings, _moduleViewStateStore, _mainLobbyUIGO, _mainLobbyScroll, _mainLobbyScrollAnimator,
         _scrollContentGO, _gridLobbyType, _lobbyIconClickParticleEffect, _mainLobby2DRaycaster, _mainLobbyUI,
         _categoryOpenDelay, _hand)

  void Init() override;
  void Activate() override;
  void Deactivate() override;
  void OnUpdate() override;
  void Hide() { SetShown(false); }
  void Show() { SetShown(true); }

  void UpdateMainLobbyUI();
  void DoSeaScrollAnimation();
  void OnMainLobbyItem_ButtonClick(Ref<LobbyIcon> icon);
  // The sea stays as it is when the grid lobby can't be loaded.
  void MoveToGridLobby(const Ref<ModuleViewData>& moduleIdentifier, Callback<> onSceneLoadEndEvent = {});
  void MoveToModuleInsideGrid(const Ref<ModuleViewData>& moduleIdentifier);  // under the loading overlay

 private:
  void UpdateScrollViewFromScreenAspect();
  void InstantiateMainLobbyIcons();
  Routine OpenGridLobby(Ref<ModuleViewData> module, Callback<> onSceneLoadEndEvent);
  void StayHere();
  Ref<Transform> IconInTheMiddle() const;
  void SetShown(bool shown);

  Ref<ModuleViewSettings> _moduleSettings;
  Ref<ModuleViewStateStore> _moduleViewStateStore;
  Ref<SceneObject> _mainLobbyUIGO;
  Ref<ScrollMainLobby> _mainLobbyScroll;
  Ref<MainScrollAnimation> _mainLobbyScrollAnimator;
  Ref<Transform> _scrollContentGO;
  Ref<SceneIdentifierData> _gridLobbyType;
  Ref<ParticleSystem> _lobbyIconClickParticleEffect;
  Ref<WorldRaycaster> _mainLobby2DRaycaster;
  bool _isInteractable = false;
  Ref<MainLobbyUI> _mainLobbyUI;
  float _categoryOpenDelay = 0.9f;
  std::vector<Ref<LobbyIcon>> _mainLobbyItemList;
  int _lobbyClickCount = 0;
  float _aspect = 0;  // that it is fitted to
  Ref<ChildHelper> _hand;
};

}  // namespace lumo
