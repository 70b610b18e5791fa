/*
 * Drives the rounds from the chosen item to the party and back to the lobby. StartGame asks the
 * level for an item and a kind and rolls the item in; OnParalexEnd passes the arrival on to the
 * level, and OnPuzzleDone opens the time in which the solved item answers taps. The arrow or the
 * clock then calls SwitchNextPuzzle, which goes round again or, after enough rounds, lets the
 * level end the loop. The pending steps of a round are ManagerTime delays, so each change of state
 * first stops them all.
 */
#include "puzzles/framework/scene_puzzle.h"

#include "framework/core/analytics/analytics_manager.h"
#include "framework/core/analytics/module_game_analytics.h"
#include "framework/core/manager_time.h"
#include "framework/core/scene_loader.h"
#include "framework/ui/audio/manager_sounds.h"
#include "puzzles/framework/map_controller.h"
#include "puzzles/scene/touch_input.h"
#include "toolkit/effects/any_of.h"

namespace lumo::Puzzles {

REGISTER_TYPE(ScenePuzzle)

using Finger = CrossPlatformInputRoreDiziro;

static constexpr std::array arraySeccessSounds{"fx_tx_good_on", "fx_tx_great", "fx_tx_smart", "fx_tx_nice",
                                               "fx_tx_wow"};
// The first phrase is listed twice, so it makes up two of the three entries to draw from.
static constexpr std::array arrayLetsPlaySounds{"fx_tx_lets_play", "fx_tx_lets_play", "fx_tx_lets_start"};

void ScenePuzzle::OnWake() {
  if (!Instance) Instance = this;
}

void ScenePuzzle::InitializePuzzleMap() {
  mapController = MapController::Instance;
  mapController->Init();
  mapController->Callback_ParalexEnd = {this, &ScenePuzzle::OnParalexEnd};
  // The puzzle is looked up when the call comes, since the level changes it from round to round.
  mapController->Callback_StartPuzzle = {this, [this] { _PLB_puzzleLevel->GetCurrentPuzzle()->Show(); }};
  PuzzleMap::StartPuzzleGameEvent = {this, [this](std::string name) { StartGame(name, "lobby"); }};
}

void ScenePuzzle::Init(const Ref<PuzzleLevelBase>& level) {
  // Has to come first: it sets mapController, whose templates the level is given below.
  InitializePuzzleMap();
  _exitButton->AddListener({this, [this] { Trigger_ButtonClick_Deactivate(true); }});

  _PLB_puzzleLevel = level;
  level->Init(mapController->arrayObjectTemplates, arrayPuzzles);
  level->OnMinimumLoopReached.Add(this, &ScenePuzzle::MinimumLoopReached);
  level->OnRestartPuzzle.Add(this, &ScenePuzzle::StartGame);
  level->OnFinish.Add(_exitButton, &AbstractExitButton::Hide);
  level->OnExit.Add(this, &ScenePuzzle::Trigger_ButtonClick_Deactivate);
  SC_BallonSpawner->OnBalloonsShowed.Add(level, &PuzzleLevelBase::BalloonsShowed);
  SC_BallonSpawner->OnBalloonPopped.Add(level, &PuzzleLevelBase::BalloonsPopped);
  for (auto& kind : level->PB_arrayPuzzles) {
    kind->Init();
    kind->CallBack_PuzzleDone = {this, &ScenePuzzle::OnPuzzleDone};
  }
  Assets::FreeUnused();
}

void ScenePuzzle::StartGame(std::string objectID, std::string startedFrom) {
  // Drops what an earlier game still had waiting, such as its forced switch, which would otherwise
  // cut into the new one.
  ManagerTime::StopRoutines();
  _exitButton->Show();
  SC_ButtonNext->Hide();
  // The first round counts from its start, so this is the number of the current round.
  _puzzleRunCount = 1;
  _isFirstRun = true;
  isPuzzleComplite = _owesPraise = false;
  _PLB_puzzleLevel->StartPuzzle(objectID, startedFrom);
  // Needs the level's current item and puzzle, which StartPuzzle has to choose first.
  RollItemIn();
}

void ScenePuzzle::RollItemIn() {
  mapController->SetCurrentParalexItem(_PLB_puzzleLevel->GetCurrentCharacter()->transform);
  mapController->ActivateParalex(false, _PLB_puzzleLevel->GetCurrentPuzzle()->useSliceExtraItem);
  SC_BallonSpawner->Hide();
  _isAnimalSoundOn = false;
}

void ScenePuzzle::OnParalexEnd() {
  // The exchange clears the flag, so the phrase is heard in the first round of a game only.
  if (std::exchange(_isFirstRun, false)) ManagerSounds::PlayEffect(Random::Element(arrayLetsPlaySounds));
  _PLB_puzzleLevel->OnParalexEnd();
  Assets::FreeUnused();  // the materials that the last round made
}

void ScenePuzzle::OnPuzzleDone(int, bool playVoice) {
  _PLB_puzzleLevel->OnPuzzleDone();
  PS_Success->Play();
  if (playVoice) SayNameAndPraise();
  ManagerTime::Delay(0.2f, {this, [this] { isPuzzleComplite = true; }});
  if (_PLB_puzzleLevel->GetShowNextButton()) {
    ManagerTime::Delay(0.9f, {SC_ButtonNext, &SlideableButton::ResetButton});
  }
  // The clock for a child who does nothing. It skips the arrow's check and jump sound. When the
  // arrow is pressed first, say after 3 of the 10 seconds, StopRoutines in SwitchNextPuzzle
  // cancels it.
  ManagerTime::Delay(forceSwitchNextTime, {this, &ScenePuzzle::SwitchNextPuzzle});
}

void ScenePuzzle::SayNameAndPraise() {
  Ref<ItemObject> item = _PLB_puzzleLevel->GetCurrentCharacter();
  Ref<ItemAudioSource> name = ManagerSounds::PlayEffect(item->elementName);
  // Leaves before _owesPraise is set, so an item without a spoken name gets no praise either.
  if (!name) return Log::Error("ხმა არაა მიმაგრებული " + item->Name());
  item->PlayActionAnimation();
  item->PlaySurprise();
  // The praise is now due. It is given when the name has been spoken, or by SwitchNextPuzzle if
  // that comes sooner.
  _owesPraise = true;
  Callback<> praise{this, [this, item] {
                      Praise(0.3f);
                      item->PlayActionAnimation();
                    }};
  ManagerTime::Delay(name->playTime, praise);
}

void ScenePuzzle::Praise(float delay) {
  // Clearing the flag while testing it means the two callers can't both praise the same round.
  if (std::exchange(_owesPraise, false)) ManagerSounds::PlayEffect(Random::Element(arraySeccessSounds), 0, delay);
}

void ScenePuzzle::OnUpdate() {
  if (!isPuzzleComplite || !Finger::InputClick) return;
  Ref<ItemObject> item = _PLB_puzzleLevel->GetCurrentCharacter();
  if (item && item->OverlapPoint(Finger::InputWorldPosition)) ForceActionAnimation();
}

void ScenePuzzle::ForceActionAnimation() {
  Ref<ItemObject> item = _PLB_puzzleLevel->GetCurrentCharacter();
  item->PlayActionAnimation();
  item->PlaySurprise();
  PS_Click->SetPosition(Finger::InputWorldPosition);
  PS_Click->Play();
  // While the item's own sound is playing, further taps get a rubber sound instead of starting it
  // again over itself.
  if (_isAnimalSoundOn) {
    ManagerSounds::PlayEffect(AnyOf("fx_rubber", 7), 0, 0, false, {}, 0.4f);
  } else {
    Callback<> whenQuiet{this, [this] { _isAnimalSoundOn = false; }};
    // If no sound could be played the flag stays false, and the next tap tries again.
    _isAnimalSoundOn = static_cast<bool>(ManagerSounds::PlayEffect(item->GetSoundName(), 0, 0, false, whenQuiet));
  }
  SC_BallonSpawner->SpawnBalloon(true);
}

void ScenePuzzle::Trigger_ButtonClick_SwitchNext(bool fromButton) {
  if (!isPuzzleComplite) return;  // another finger, or the clock, was first
  if (fromButton) AnalyticsManager::LogEvent("ButtonArrow");
  ManagerSounds::PlayEffect("fx_cartoonjump1");
  SwitchNextPuzzle();
}

void ScenePuzzle::SwitchNextPuzzle() {
  // Cancels the forced switch and the delayed praise of this round, which would otherwise run into
  // the next one; hence the direct call to Praise.
  ManagerTime::StopRoutines();
  Praise(0);  // who hurries on has earned it, too
  isPuzzleComplite = false;
  // With a minimum of 16, the count goes from 1 to 16 in 15 switches, and solving the sixteenth
  // round ends the loop.
  if (_puzzleRunCount >= _PLB_puzzleLevel->GetMinimumLoopCount()) return _PLB_puzzleLevel->GameplayLoopReached();
  GoToNextPuzzle();
}

void ScenePuzzle::GoToNextPuzzle() {
  ++_puzzleRunCount;
  _PLB_puzzleLevel->SwitchNextPuzzle();
  if (!_PLB_puzzleLevel->GetUseDelay()) return ToNextPuzzle();
  // A tween is not among the ManagerTime routines; having this scene as its target lets
  // DeactivatePuzzle cancel it.
  Sequence().AppendInterval(PuzzleLevelBase::kSwitchDelay).SetTarget(this).OnComplete(this, &ScenePuzzle::ToNextPuzzle);
}

void ScenePuzzle::ToNextPuzzle() {
  ManagerSounds::PlayEffect("fx_cartoonpowerup");
  SC_ButtonNext->ToNext();
  RollItemIn();
}

void ScenePuzzle::MinimumLoopReached(bool goToLobby) {
  SC_ButtonNext->Hide();
  // On false only the arrow goes, and what follows is left to the level.
  if (!goToLobby) return;
  ManagerTime::Delay(gameEndBalloonTime, {this, &ScenePuzzle::GoToLobby});
  LoopReached();
}

void ScenePuzzle::LoopReached() {
  SC_GameEndBalloon->StartBalloonAnimaton();
  SC_BallonSpawner->Hide();
  ManagerSounds::PlayEffect("fx_chearing2");
  // No item comes along this time: the world moves on empty behind the balloons.
  mapController->SetCurrentParalexItem(nullptr);
  mapController->ActivateParalex(true, false);
}

void ScenePuzzle::Trigger_ButtonClick_Deactivate(bool fromButton) {
  DeactivatePuzzle(fromButton);
  ModuleGameAnalytics::GameExit();  // does nothing after a level has reported the end with figures of its own
}

void ScenePuzzle::DeactivatePuzzle(bool fromButton) {
  // Both calls are needed: the first ends the delays of the round, the second a switch that is
  // still waiting in its tween.
  ManagerTime::StopRoutines();
  Tween::KillTarget(this);
  isPuzzleComplite = false;
  _exitButton->Hide();
  SC_ButtonNext->Hide();
  mapController->ResetMap();
  _PLB_puzzleLevel->DeactivatePuzzle(fromButton);
  mapController->StopParalex();
  fromButton ? mapController->HideParalexAfterDelay(0.1f) : mapController->HideParalex();
  SC_BallonSpawner->Hide();
  SC_GameEndBalloon->DisableBalloons();
}

void ScenePuzzle::Hide() {
  // The map controller is still used here and by DeactivateMap below, so the island's scene is
  // unloaded last.
  DeactivatePuzzle(false);
  SetActive(false);
  Tween::KillAll();
  const std::string island = "Map_" + _categoryID;
  if (!Scenes::IsLoaded(island)) return;
  mapController->DeactivateMap();
  SceneLoader::UnloadScene(island);
}

void ScenePuzzle::GoToLobby() {
  DeactivatePuzzle(false);
  mapController->ClosePuzzleGame();
}

}  // namespace lumo::Puzzles
