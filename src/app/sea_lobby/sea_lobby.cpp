#include "app/sea_lobby/sea_lobby.h"

#include "app/grid_lobby/grid_lobby_controller.h"
#include "framework/core/analytics/module_game_analytics.h"
#include "framework/ui/audio/manager_sounds.h"
#include "framework/ui/popups/loader.h"
#include "toolkit/interaction/asks_again.h"

namespace lumo {

REGISTER_TYPE(SeaLobby)

static void PlayLetsPlay() {
  ManagerSounds::PlayEffect("fx_successhigh2");
  ManagerSounds::PlayEffect("fx_tx_lets_play", 0, 0.2f);
}

void SeaLobby::Init() {
  if (_isInitialized) return;
  SceneBase::Init();
  UpdateScrollViewFromScreenAspect();
  InstantiateMainLobbyIcons();
  AsksAgain::Of(_mainLobbyScroll->object, {"fx_tx_lumo_pick_a_game"})->PointWith(_hand, [this] {
    return IconInTheMiddle();
  });
}

// Wide screens show less sky and larger gaps.
void SeaLobby::UpdateScrollViewFromScreenAspect() {
  const float aspect = _aspect = Screen::Aspect();
  _mainCamera->halfHeight = LineSolver(-6.14742f, 20.69553f).Solve(aspect, 7.68f, 12.44f);
  _mainLobbyScroll->SetScrollParameters(LineSolver(-0.025974026f, 0.95454544f).SolveUnclamped(aspect),
                                        LineSolver(1.9220779f, -1.6363636f).SolveUnclamped(aspect),
                                        LineSolver(0.70625f, -1.408125f).SolveUnclamped(aspect));
}

void SeaLobby::OnUpdate() {
  if (!_isActivated || _aspect == Screen::Aspect()) return;
  UpdateScrollViewFromScreenAspect();
  _mainLobbyScroll->FitScreen();
}

void SeaLobby::InstantiateMainLobbyIcons() {
  for (auto& module : *_moduleSettings->ModuleViewCollectionData()) {
    bool isThere =
        std::ranges::any_of(_mainLobbyItemList, [&](auto& icon) { return icon->ModuleIdentifier() == module; });
    if (isThere) continue;
    Ref<SceneObject> element = Copy(module->LobbyIconTemplate(), _scrollContentGO);
    for (auto& icon : element->GetAllInChildren<LobbyIcon>(true)) {
      icon->OnIconClickEvent = {this, &SeaLobby::OnMainLobbyItem_ButtonClick};
      _mainLobbyItemList.push_back(icon);
    }
  }
}

Ref<Transform> SeaLobby::IconInTheMiddle() const {
  if (!_isInteractable || _mainLobbyItemList.empty()) return nullptr;
  auto fromMiddle = [](auto& icon) { return std::abs(icon->centerPosition().x); };
  return (*std::ranges::min_element(_mainLobbyItemList, {}, fromMiddle))->transform;
}

void SeaLobby::Activate() {
  SceneBase::Activate();
  _isInteractable = true;
  if (_mainLobbyUIGO) _mainLobbyUIGO->SetActive(true);
  _mainLobby2DRaycaster->SetEnabled(true);
  _mainLobbyScroll->Init();
}

void SeaLobby::Deactivate() {
  if (_mainLobbyUIGO) _mainLobbyUIGO->SetActive(false);
  StopRoutines();
  _isInteractable = true;
  _mainLobby2DRaycaster->SetEnabled(false);
  SceneBase::Deactivate();
}

void SeaLobby::SetShown(bool shown) {
  if (_mainLobbyUIGO) _mainLobbyUIGO->SetActive(shown);
  SetActive(shown);
}

void SeaLobby::UpdateMainLobbyUI() {
  if (_mainLobbyUI) _mainLobbyUI->UpdateMainLobbyUI();
}

void SeaLobby::DoSeaScrollAnimation() {
  ManagerSounds::PlayEffect("fx_tx_welcome");
  _mainLobbyScrollAnimator->DoAnimation();
}

void SeaLobby::OnMainLobbyItem_ButtonClick(Ref<LobbyIcon> icon) {
  if (!_isInteractable) return;
  icon->PlayAction();
  ModuleGameAnalytics::LobbyIconClick(icon->ModuleIdentifier()->ModuleIconID(), ++_lobbyClickCount);
  _lobbyIconClickParticleEffect->SetPosition(icon->centerPosition());
  _lobbyIconClickParticleEffect->Play();
  PlayLetsPlay();
  MoveToGridLobby(icon->ModuleIdentifier());
}

void SeaLobby::MoveToGridLobby(const Ref<ModuleViewData>& moduleIdentifier, Callback<> onSceneLoadEndEvent) {
  if (!_isInteractable) return;
  _isInteractable = false;
  StartRoutine(OpenGridLobby(moduleIdentifier, std::move(onSceneLoadEndEvent)));
}

Routine SeaLobby::OpenGridLobby(Ref<ModuleViewData> module, Callback<> onSceneLoadEndEvent) {
  co_await SceneController::LoadSceneAsync(_gridLobbyType, true);
  Ref<GridLobbyController> gridLobby = SceneController::GetScene<GridLobbyController>();
  if (!gridLobby) {
    StayHere();
    co_return;
  }
  co_await Seconds(_categoryOpenDelay);
  gridLobby->SetSelectedModule(module);
  SceneController::SetActiveScene(_gridLobbyType);  // stops this routine, which still runs to its end
  SceneController::UnloadScene(currentSceneID());
  onSceneLoadEndEvent();
}

void SeaLobby::StayHere() {
  Loader::Hide();
  _isInteractable = true;
}

void SeaLobby::MoveToModuleInsideGrid(const Ref<ModuleViewData>& moduleIdentifier) {
  Loader::Show("TEXT_LOADING");
  MoveToGridLobby(moduleIdentifier, [] {
    Loader::Hide();
    PlayLetsPlay();
  });
}

}  // namespace lumo
