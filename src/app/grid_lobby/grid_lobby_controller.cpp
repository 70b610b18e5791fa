#include "app/grid_lobby/grid_lobby_controller.h"

#include "app/scenes/scene_controller.h"
#include "framework/core/analytics/analytics_manager.h"
#include "framework/core/scene_loader.h"
#include "framework/ui/audio/manager_sounds.h"
#include "framework/ui/popups/loader.h"
#include "framework/ui/popups/pop_up_message_info.h"

namespace lumo {

REGISTER_TYPE(NoInternetValidator)
REGISTER_TYPE(GridLobbyController)

bool NoInternetValidator::Validate(const Ref<ModuleData>& module) {
  if (!CanValidateModule(module) || Device::IsOnline()) return true;
  PopUp_MessageInfo::Activate(MessageInfoType::NoInternet, module->ModuleName());
  return false;
}

void GridLobbyController::Init() {
  if (_isInitialized) return;
  SceneBase::Init();
  // The start of the app does this too, but the lobby may be opened alone.
  Ref<ModuleViewCollection> modules = _moduleSettings->ModuleViewCollectionData();
  modules->Initialize(ApplicationConfigProvider::DefaultInstance()->CurrentConfig());
  _activeInnerLobby = GetActiveInnerLobby(Utils::GetDeviceType());
  _activeInnerLobby->StartModuleGameEvent = {this, &GridLobbyController::OnStartModuleGameEvent};
  _activeInnerLobby->HomeButtonClickEvent = {this, &GridLobbyController::OnHomeButtonClickEvent};
  _activeInnerLobby->Init(modules, false);
}

Ref<GridLobby> GridLobbyController::GetActiveInnerLobby(MobileDeviceType deviceType) {
  if (deviceType == MobileDeviceType::NONE) return nullptr;
  bool isTablet = deviceType == MobileDeviceType::TABLET;
  Destroy(Ref<SceneObject>((isTablet ? _innerLobbyPhone : _innerLobbyTablet)->object));
  return isTablet ? _innerLobbyTablet : _innerLobbyPhone;
}

void GridLobbyController::Activate() {
  SceneBase::Activate();
  _activeInnerLobby->Activate();
  _isInteractable = true;
}

void GridLobbyController::UpdateUI() {
  if (_activeInnerLobby) _activeInnerLobby->UpdateButtonState();
}

void GridLobbyController::OnStartModuleGameEvent(std::shared_ptr<IModuleStartData> start) {
  if (!_isInteractable) return;
  if (start->ModuleGame()->IsComingSoon()) return RefuseComingSoon();
  ManagerSounds::PlayEffect("fx_cartoonsuccess1");
  if (!_noInternetValidator->Validate(start->ModuleIdentifier())) return;
  _isInteractable = false;
  PlayParticleAnimation(start->ClickPosition());
  if (!start->ModuleGame()->PlayAudioOnGameStart()) ManagerSounds::PlayEffect("fx_tx_good_one", 0, 0.2f);
  StartLoadingModuleGame(start);
}

void GridLobbyController::RefuseComingSoon() {
  if (!ManagerSounds::GetPlayingAudioSource("fx_wrong7")) ManagerSounds::PlayEffect("fx_wrong7");
}

void GridLobbyController::PlayParticleAnimation(Vec2 position) {
  _gameStartParticle->SetPosition(Vec3(position));
  _gameStartParticle->Play();
}

void GridLobbyController::StartLoadingModuleGame(const std::shared_ptr<IModuleStartData>& start) {
  start->ModuleIdentifier()->Init();  // modules may share a game, which then belongs to this one
  _activeSceneName = start->ModuleIdentifier()->SharedScene();
  SetEventSystemActive(false);
  SceneLoader::LoadScene(_activeSceneName, LoadSceneMode::Additive, {this, [this, start] { OnModuleLoaded(start); }},
                         {this, &GridLobbyController::OnModuleFailed});
}

void GridLobbyController::OnModuleLoaded(const std::shared_ptr<IModuleStartData>& start) {
  _activeGameController = FindFirst<GameControllerBase>();
  if (!_activeGameController) {
    Log::Error("There is no game controller in the scene " + _activeSceneName);
    return OnModuleFailed();
  }
  _activeGameController->FinishLoadingSceneEvent.Set(this, &GridLobbyController::OnGameplayLoadFinished);
  _activeGameController->StartGameplayEvent.Set(this, &GridLobbyController::OnGameplayStart);
  _activeGameController->ExitFromGameplayEvent.Set(this, &GridLobbyController::OnExitFromGameplay);
  _activeGameController->UnloadGameplaySceneEvent.Set(this, &GridLobbyController::OnGameplaySceneUnload);
  _activeGameController->Initialize(start->ModuleIdentifier(), _exitButtonTemplate);
  _activeGameController->StartGame(start);
  StopMainLobbySound(0.5f);
  Loader::Show("TEXT_LOADING");
}

// The child may try again, or another game.
void GridLobbyController::OnModuleFailed() {
  Loader::Hide();
  if (SceneLoader::IsSceneLoaded(_activeSceneName)) SceneLoader::UnloadScene(_activeSceneName);
  SetEventSystemActive(true);
  _isInteractable = true;
}

void GridLobbyController::OnGameplayLoadFinished() {
  Deactivate();
  StopMainLobbySound(0);
}

void GridLobbyController::OnGameplayStart() { Loader::Hide(); }

void GridLobbyController::OnExitFromGameplay() { Loader::Show("TEXT_LOADING"); }

void GridLobbyController::OnGameplaySceneUnload() {
  if (SceneLoader::IsSceneLoaded(_activeSceneName)) {
    SceneLoader::UnloadScene(_activeSceneName, {this, [this] { StartRoutine(WaitForLobby()); }});
  } else {
    Loader::Hide();
  }
  SceneController::SetActiveScene(currentSceneID());
  PlayMainLobbySoundInBackGround(0.3f);
}

// The module's scene is gone.
Routine GridLobbyController::WaitForLobby() {
  co_await NextFrame();
  Assets::FreeUnused();
  co_await Until([this] { return _activeInnerLobby->IsReady(); });
  Loader::Hide();
  _isInteractable = true;
}

void GridLobbyController::OnHomeButtonClickEvent() {
  if (!_isInteractable) return;
  _isInteractable = false;
  ManagerSounds::PlayEffect("fx_page16");
  AnalyticsManager::LogEvent("click_home_button");
  SceneController::LoadAndActivateSceneAsync(_mainLobbyType, {this, &GridLobbyController::OnMainLobbyEnd});
}

void GridLobbyController::OnMainLobbyEnd(bool isOpen, Ref<SceneBase>) {
  if (isOpen) return Loader::Hide();  // the child may have gone home before the carousel was ready
  _isInteractable = true;
}

void GridLobbyController::StopMainLobbySound(float fadeTime) {
  ManagerSounds::StopSound(_lobbySound->Value(), fadeTime);
}

void GridLobbyController::PlayMainLobbySoundInBackGround(float fadeTime) {
  ManagerSounds::PlayBackground(_lobbySound->Value(), fadeTime, 0, _musicVolume->Value());
}

}  // namespace lumo
