#include "app/scenes/game_lobby.h"

#include "app/scenes/scene_controller.h"
#include "engine/window/window.h"
#include "framework/core/scene_loader.h"
#include "framework/ui/audio/manager_sounds.h"
#include "framework/ui/popups/loader.h"

namespace lumo {

void GameLobby::PlayParticleAnimation(Vec2 position) {
  _gameStartParticle->SetPosition(Vec3(position));
  _gameStartParticle->Play();
}

void GameLobby::StartLoadingModuleGame(const std::shared_ptr<IModuleStartData>& start) {
  _isInteractable = false;
  _lastStart = start;
  PlayParticleAnimation(start->ClickPosition());
  if (!start->ModuleGame()->PlayAudioOnGameStart()) ManagerSounds::PlayEffect("fx_tx_good_one", 0, 0.2f);
  start->ModuleIdentifier()->Init();  // modules may share a game, which then belongs to this one
  _activeSceneName = start->ModuleIdentifier()->SharedScene();
  SetEventSystemActive(false);
  SceneLoader::LoadScene(_activeSceneName, LoadSceneMode::Additive, {this, [this, start] { OnModuleLoaded(start); }},
                         {this, &GameLobby::OnModuleFailed});
}

void GameLobby::OnModuleLoaded(const std::shared_ptr<IModuleStartData>& start) {
  _activeGameController = FindFirst<GameControllerBase>();
  if (!_activeGameController) {
    Log::Error("There is no game controller in the scene " + _activeSceneName);
    return OnModuleFailed();
  }
  _activeGameController->FinishLoadingSceneEvent.Set(this, &GameLobby::OnGameplayLoadFinished);
  _activeGameController->StartGameplayEvent.Set(this, &GameLobby::OnGameplayStart);
  _activeGameController->ExitFromGameplayEvent.Set(this, &GameLobby::OnExitFromGameplay);
  _activeGameController->UnloadGameplaySceneEvent.Set(this, &GameLobby::OnGameplaySceneUnload);
  _activeGameController->Initialize(start->ModuleIdentifier(), _exitButtonTemplate);
  _activeGameController->StartGame(start);
  StopMainLobbySound(0.5f);
  Loader::Show("TEXT_LOADING");
}

// The child may try again, or another game.
void GameLobby::OnModuleFailed() {
  if (SceneLoader::IsSceneLoaded(_activeSceneName)) SceneLoader::UnloadScene(_activeSceneName);
  TakeTapsAgain();
}

void GameLobby::OnGameplayLoadFinished() {
  Deactivate();
  StopMainLobbySound(0);
}

void GameLobby::OnGameplayStart() {
  KeepPictureShape(true);  // games find their places once
  Loader::Hide();
}

void GameLobby::OnExitFromGameplay() {
  SetCameraActive(true);  // the game's own one goes before the lobby is back, and nobody else would show the overlay
  Loader::Show("TEXT_LOADING");
}

void GameLobby::OnGameplaySceneUnload() {
  KeepPictureShape(false);
  if (SceneLoader::IsSceneLoaded(_activeSceneName)) {
    SceneLoader::UnloadScene(_activeSceneName, {this, [this] { StartRoutine(WaitForLobby()); }});
  } else {
    TakeTapsAgain();
  }
  SceneController::SetActiveScene(currentSceneID());
  PlayMainLobbySoundInBackGround(0.3f);
}

// The module's scene is gone.
Routine GameLobby::WaitForLobby() {
  co_await NextFrame();
  Assets::FreeUnused();
  co_await Until([this] { return IsLaidOut(); });
  TakeTapsAgain();
}

void GameLobby::TakeTapsAgain() {
  Loader::Hide();
  SetEventSystemActive(true);  // a lobby that no game replaced isn't activated anew
  _isInteractable = true;
}

void GameLobby::StopMainLobbySound(float fadeTime) { ManagerSounds::StopSound(_lobbySound->Value(), fadeTime); }

void GameLobby::PlayMainLobbySoundInBackGround(float fadeTime) {
  ManagerSounds::PlayBackground(_lobbySound->Value(), fadeTime, 0, _musicVolume->Value());
}

}  // namespace lumo
