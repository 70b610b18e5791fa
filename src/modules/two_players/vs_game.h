#pragma once

#include "engine/puppet/puppet.h"
#include "framework/core/analytics/game_parameters.h"
#include "modules/two_players/vs_screens.h"

namespace lumo::TwoPlayers {

// Two children race to ten points on an upright screen: player one at its lower end, player two facing them.
class KW_VS_GameBase : public Component {
  FIELDS(Component, _tutorialVoice, _hasMusicDisabled, SC_Tooltip, SC_PauseMenu, Text_TimerP1, Text_TimerP2,
         gameOrientation, SC_P1Score, SC_P2Score, SC_Winscreen, SC_P1Fan, SC_P2Fan)
  METHODS(Component, SetGamePaused, Trigger_ButtonClick_PlayPauseSound)
  static constexpr int kWinningScore = 10;
  Event<GameParameterBuilder> CallBack_OnGameExit;

  void RestartGame();
  void SetGamePaused(bool val);
  void Trigger_ButtonClick_PlayPauseSound(bool isPause);
  void PlayTutorialVoice();
  void ExitGame(bool isWinScreen);

  int Score(bool isPlayerOne) const { return isPlayerOne ? _playerOneScore : _playerTwoScore; }
  bool IsFinished() const { return _gameFinished; }
  bool CanSpeakRules() const;

  void OnWake() override;
  void OnDisable() override;

 protected:
  virtual void ClearScene() {}
  virtual void GenerateQuestion() {}
  // Points of one frame count together, so neither child comes first. True when they end the match.
  bool AwardPoints(bool playerOne, bool playerTwo);
  void TakePoint(bool isPlayerOne);
  const Ref<SpriteRenderer>& NextPrize(bool isPlayerOne) const;
  Routine WhilePaused();

  bool _gamePaused = false, _gameFinished = false, _playSpawnSound = true;

 private:
  Routine StartGame();
  void ShowCount(int count);
  void ChangeScore(bool isPlayerOne, bool isIncrement);
  bool UpdateScore();
  void PlayMusic(float volume, float fade = 0.3f) const;
  void StopTutorialVoice() const;

  Ref<AudioClip> _tutorialVoice;
  bool _hasMusicDisabled = false;
  Ref<KW_VS_Game_Tooltip> SC_Tooltip;
  Ref<KW_VS_Game_PauseMenu> SC_PauseMenu;
  Ref<Label> Text_TimerP1, Text_TimerP2;
  Orientation gameOrientation = Orientation::Portrait, _savedOrientation = Orientation::LandscapeLeft;
  Ref<KW_VS_CountingGameScore> SC_P1Score, SC_P2Score;
  Ref<KW_VS_CountingGameWinscreen> SC_Winscreen;
  Ref<Puppet> SC_P1Fan, SC_P2Fan;  // cheer for the points of their side
  int _playerOneScore = 0, _playerTwoScore = 0;
  float _p1FontSize = 0, _p2FontSize = 0;
  int _roundsPlayed = 0, _mistakesCount = 0, _tutorialPlayedCount = 0;
};

}  // namespace lumo::TwoPlayers
