#pragma once

#include "educational/framework/lobby/analytics.h"
#include "educational/framework/lobby/guide.h"
#include "educational/framework/lobby/onlookers.h"
#include "educational/framework/lobby/parallax.h"
#include "educational/framework/lobby/progress_bar.h"
#include "educational/framework/lobby/stacks.h"
#include "framework/core/way_back.h"
#include "framework/ui/buttons/exit_buttons.h"
#include "toolkit/effects/balloon_system.h"

namespace lumo::Educational {

// The games of one family. The child taps one; the guide walks to it, and after it to the next, round and round, until
// the child goes back to the buttons. One game is there at a time.
class EducationalGamesLobby : public Component, public WayBack {
  FIELDS(Component, _lobbyDataList, _lobbyGamesStackTemplate, _lobbyVisualsSequenceList, _gamesContentTR, _gameType,
         _analytics, _gameBackgroundAudiosList, _mainCamera, _lobbyContent, _playerWalkingLocation, _playerIdleLocation,
         _playerTabletLocation, _helperHand, _exitButtonInner, _gameplayProgressBar, _balloonSystem,
         _gameplayWinParticles, _gameplayCanvas, _parallaxTemplate, _playerTemplate)
  using Button = Ref<EducationalGamesLobbyButton>;

  void SetOuterExitButton(const Ref<AbstractExitButton>& button) { _exitButtonOutter = button; }
  void Trigger_ButtonClick_OnGameClicked(Button game);
  void Trigger_ButtonClick_OnExitSwipe();  // back to the buttons; every failure ends here too

  std::vector<Button> Buttons() const;
  bool ShowsButtons() const { return _lobbyContent->IsActive(); }
  Ref<EducationalGames_GameBase> RunningGame() const { return _isGameRunning ? _currentGameBase : nullptr; }
  std::function<void()> FindWayBack() const override;  // to the open game
  int GamesCompletedInARow() const { return _gameStreak; }

  void OnWake() override;
  void OnFirstFrame() override;
  void OnUpdate() override;
  void OnDestroy() override;

 private:
  using Game = std::shared_ptr<LobbyData>;

  void FitCamera();
  Vec3 GuidePlace() const;
  Vec3 WayPastTheGame() const;
  void BuildStacks();
  void PreloadAssets();
  void ShowButtons(bool shown);
  void ScrollButtonsTo(const Button& game);
  void ProcessClick(Vec2 point);

  void TryInitializeGameplayElements();  // the guide and the landscape
  void StartGameBackgroundMusic();
  void StopGameBackgroundMusic();
  Routine WalkToGame(Button game, bool startedFromLobby);
  void Greet();
  void ScrollToGame(const Button& game, bool startedFromLobby);
  void CreateGame(const Game& game, const Ref<Transform>& ground);
  void LeaveIfItFails(const std::function<void()>& step);
  void StartGame(const Button& game, bool startedFromLobby);
  void Connect(EducationalGames_GameBase& game);
  void InviteOnlookers(EducationalGames_GameBase& game);
  void BeginParty();
  float PartyTimeLeft() const;
  void OnGameComplete(int gameID);
  void OnNextGameClicked(int currentGameID);
  void RemoveGame();

  void Load(const Game& game);
  void UnloadLobbyData(bool unloadPreloadedAssets);
  void StopSoundsOfGame(bool linesToo);
  std::string GameID(const LobbyData& game) const;
  GameParameterBuilder AboutTheWalk(bool startedFromLobby) const;
  void LogExit();

  std::vector<Game> _lobbyDataList;
  Ref<LobbyGamesStack> _lobbyGamesStackTemplate;
  std::vector<std::string> _lobbyVisualsSequenceList;  // the stacks' looks, in turn
  Ref<Transform> _gamesContentTR;
  GameType _gameType = GameType::ABC;
  Ref<EducationalGamesAnalytics> _analytics;
  std::vector<std::string> _gameBackgroundAudiosList;
  Ref<Camera> _mainCamera;
  Ref<SceneObject> _lobbyContent;
  Ref<Transform> _playerWalkingLocation, _playerIdleLocation;
  Ref<Transform> _playerTabletLocation;  // below the game
  Ref<EducationalGamesHelper> _helperHand;
  Ref<AbstractExitButton> _exitButtonInner, _exitButtonOutter;
  Ref<BulletProgressBar> _gameplayProgressBar;
  Ref<BalloonSystem> _balloonSystem;
  Ref<SceneObject> _gameplayWinParticles, _gameplayCanvas;
  Ref<ParallaxActivator> _parallaxTemplate;
  Ref<Player> _playerTemplate;

  std::vector<Ref<LobbyGamesStack>> _gameStacksList;
  Ref<Player> _currentPlayer;
  Ref<ParallaxActivator> _currentParallax;
  Ref<Onlookers> _onlookers;
  Ref<EducationalGames_GameBase> _currentGameBase;
  Game _currentLobbyDataAssets;
  bool _isGameRunning = false;         // from Activate to its end
  std::optional<double> _partyBegins;  // of this game
  std::string _currentBackgroundMusic;
  int _gameStreak = 0;
  std::string _gameHistory;
};

}  // namespace lumo::Educational
