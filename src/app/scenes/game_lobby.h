#pragma once

#include "app/scenes/scene_base.h"
#include "framework/core/core_variable.h"
#include "framework/core/game_controller_base.h"

namespace lumo {

// A lobby that starts games: it loads a module's scene for the game that is tapped, steps aside while it is played, and
// comes back.
class GameLobby : public SceneBase {
  FIELDS(SceneBase, _gameStartParticle, _exitButtonTemplate, _lobbySound, _musicVolume)
  void OnGameplayLoadFinished();
  void OnGameplayStart();
  virtual void OnExitFromGameplay();
  void OnGameplaySceneUnload();
  void StartLoadingModuleGame(const std::shared_ptr<IModuleStartData>& start);
  const std::shared_ptr<IModuleStartData>& LastStart() const { return _lastStart; }
  bool TakesTaps() const { return _isInteractable; }

 protected:
  virtual bool IsLaidOut() const { return true; }  // the overlay stays until then

  bool _isInteractable = false;  // else taps on games are ignored

 private:
  void PlayParticleAnimation(Vec2 position);
  void OnModuleLoaded(const std::shared_ptr<IModuleStartData>& start);
  void OnModuleFailed();
  Routine WaitForLobby();
  void TakeTapsAgain();
  void StopMainLobbySound(float fadeTime);
  void PlayMainLobbySoundInBackGround(float fadeTime);

  Ref<ParticleSystem> _gameStartParticle;
  Ref<AbstractExitButton> _exitButtonTemplate;
  Ref<StringVariable> _lobbySound;
  Ref<FloatVariable> _musicVolume;
  Ref<GameControllerBase> _activeGameController;
  std::string _activeSceneName;
  std::shared_ptr<IModuleStartData> _lastStart;
};

}  // namespace lumo
