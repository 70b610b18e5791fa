#include "modules/two_players/vs_game.h"

#include "framework/core/localization_manager.h"
#include "framework/ui/audio/manager_sounds.h"

namespace lumo::TwoPlayers {

static const std::string kMusic = "music_compete";
static constexpr float kMusicUnderVoice = 0.2f;

void KW_VS_GameBase::OnWake() {
  _savedOrientation = Device::ScreenOrientation();
  Device::SetScreenOrientation(gameOrientation);
  _p1FontSize = Text_TimerP1->fontSize;
  _p2FontSize = Text_TimerP2->fontSize;
  const std::string wasOpened = "VS_Game" + Name();
  if (Preferences::GetInt(wasOpened) != 0) return RestartGame();
  PlayMusic(kMusicUnderVoice);
  SC_Tooltip->Activate({this, &KW_VS_GameBase::RestartGame});
  Preferences::SetInt(wasOpened, 1);
}

void KW_VS_GameBase::OnDisable() {
  ManagerSounds::StopSound(kMusic);
  Device::SetScreenOrientation(_savedOrientation);
}

void KW_VS_GameBase::RestartGame() {
  ++_roundsPlayed;
  ClearScene();
  StopTutorialVoice();  // it would talk over the countdown
  SC_Winscreen->DisableWinscreen();
  Tween::KillTarget(Text_TimerP1);
  Tween::KillTarget(Text_TimerP2);
  _playerOneScore = _playerTwoScore = 0;
  UpdateScore();
  StopRoutines();
  SetGamePaused(false);
  StartRoutine(StartGame());
}

Routine KW_VS_GameBase::StartGame() {
  co_await EndOfFrame();
  co_await WhilePaused();
  PlayMusic(kMusicUnderVoice);
  for (int count = 3; count > 0; --count) {
    co_await WhilePaused();
    ShowCount(count);
    co_await Seconds(1.05f);
  }
  co_await WhilePaused();
  Ref<ItemAudioSource> voice = ManagerSounds::PlayEffect("fx_tx_lets_start");
  Text_TimerP1->text = Text_TimerP2->text = "";
  co_await Seconds(voice ? voice->SecondsLeft() / 2 : 0);
  co_await WhilePaused();
  PlayMusic(1);
  co_await Seconds(0.6f);
  GenerateQuestion();
  co_await WhilePaused();
  if (_playSpawnSound) ManagerSounds::PlayEffect("fx_page16");
  _gameFinished = false;
}

Routine KW_VS_GameBase::WhilePaused() {
  if (_gamePaused) co_await Until([this] { return !_gamePaused; });
}

void KW_VS_GameBase::ShowCount(int count) {
  for (auto& [label, size] : {std::pair{Text_TimerP1, _p1FontSize}, std::pair{Text_TimerP2, _p2FontSize}}) {
    label->text = std::to_string(count);
    label->fontSize = size;
    Tween::FontSize(label, 0, 1);
  }
  ManagerSounds::PlayEffect("fx_tx_" + std::to_string(count));
}

bool KW_VS_GameBase::AwardPoints(bool playerOne, bool playerTwo) {
  if (playerOne) ChangeScore(true, true);
  if (playerTwo) ChangeScore(false, true);
  if (playerOne) SC_P1Fan->Play("happy");
  if (playerTwo) SC_P2Fan->Play("happy");
  return UpdateScore();
}

void KW_VS_GameBase::TakePoint(bool isPlayerOne) {
  ChangeScore(isPlayerOne, false);
  UpdateScore();
  ManagerSounds::PlayEffect("fx_wrong7");
}

const Ref<SpriteRenderer>& KW_VS_GameBase::NextPrize(bool isPlayerOne) const {
  return (isPlayerOne ? SC_P1Score : SC_P2Score)->_prizes.at(static_cast<size_t>(Score(isPlayerOne)));
}

void KW_VS_GameBase::ChangeScore(bool isPlayerOne, bool isIncrement) {
  int& score = isPlayerOne ? _playerOneScore : _playerTwoScore;
  if (isIncrement) {
    score = std::min(score + 1, kWinningScore);
  } else if (score > 0) {
    --score;
    ++_mistakesCount;
  }
}

bool KW_VS_GameBase::UpdateScore() {
  SC_P1Score->SetScore(_playerOneScore, true);
  SC_P2Score->SetScore(_playerTwoScore, false);
  const bool oneWon = _playerOneScore >= kWinningScore, twoWon = _playerTwoScore >= kWinningScore;
  if (!oneWon && !twoWon) return false;
  _gameFinished = true;
  SetGamePaused(false);  // a balloon's point comes a moment after its burst
  ClearScene();
  SC_Winscreen->ShowWinscreen(oneWon, twoWon);
  return true;
}

void KW_VS_GameBase::SetGamePaused(bool val) {
  _gamePaused = val;
  SC_PauseMenu->SetActive(val);
}

void KW_VS_GameBase::Trigger_ButtonClick_PlayPauseSound(bool isPause) {
  ManagerSounds::PlayEffect(isPause ? "fx_gameready14" : "fx_page17");
}

void KW_VS_GameBase::PlayMusic(float volume, float fade) const {
  if (!_hasMusicDisabled) ManagerSounds::PlayBackground(kMusic, fade, 0, volume);
}

bool KW_VS_GameBase::CanSpeakRules() const {
  return LocalizationManager::IsEnglish() || (_tutorialVoice && ManagerSounds::HasLocalizedSound(_tutorialVoice->name));
}

void KW_VS_GameBase::PlayTutorialVoice() {
  if (!_tutorialVoice || ManagerSounds::GetPlayingAudioSource(_tutorialVoice->name)) return;
  ++_tutorialPlayedCount;
  PlayMusic(kMusicUnderVoice, 0.2f);
  ManagerSounds::PlayEffect(_tutorialVoice->name, 0, 0.2f, false, {this, [this] { PlayMusic(1); }});
}

void KW_VS_GameBase::StopTutorialVoice() const {
  if (_tutorialVoice) ManagerSounds::StopSound(_tutorialVoice->name);
}

void KW_VS_GameBase::ExitGame(bool isWinScreen) {
  StopTutorialVoice();
  ManagerSounds::StopSound(kMusic);
  if (!CallBack_OnGameExit) {
    Scenes::LoadAlone("VSGame_Menu");
    return;
  }
  CallBack_OnGameExit.Raise(GameParameterBuilder()
                                .Add("rounds_played", _roundsPlayed)
                                .Add("mistakes", _mistakesCount)
                                .Add("sounds_used", _tutorialPlayedCount)
                                .Add("midgame_exit", isWinScreen ? 0 : -1));
}

}  // namespace lumo::TwoPlayers
