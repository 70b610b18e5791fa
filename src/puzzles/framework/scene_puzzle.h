#pragma once

#include "framework/ui/buttons/exit_buttons.h"
#include "puzzles/framework/puzzle_balloons.h"
#include "puzzles/framework/puzzle_buttons.h"
#include "puzzles/framework/puzzle_level.h"

namespace lumo::Puzzles {

class MapController;

// Runs a loop of rounds: the world rolls an item in, a kind of round makes a puzzle of it, solved it comes alive, and
// the arrow or the clock leads on. Which item and which kind, the map's level decides.
class ScenePuzzle : public Component {
  FIELDS(Component, arrayPuzzles, SC_ButtonNext, _exitButton, SC_BallonSpawner, SC_GameEndBalloon, PS_Success, PS_Click,
         gameEndBalloonTime, forceSwitchNextTime, _categoryID)
  METHODS(Component, Trigger_ButtonClick_SwitchNext)
  static inline Ref<ScenePuzzle> Instance;
  Ref<SlideableButton> SC_ButtonNext;
  bool isPuzzleComplite = false;  // the item is solved and answers taps

  void Init(const Ref<PuzzleLevelBase>& level);
  void Activate() { SetActive(true); }
  void Hide();  // and its island goes
  void Trigger_ButtonClick_SwitchNext(bool fromButton);
  void Trigger_ButtonClick_Deactivate(bool fromButton);
  int RunCount() const { return _puzzleRunCount; }

  void OnWake() override;
  void OnUpdate() override;

 private:
  void InitializePuzzleMap();
  void StartGame(std::string objectID, std::string startedFrom);
  void RollItemIn();
  void OnParalexEnd();
  void OnPuzzleDone(int value, bool playVoice);
  void SayNameAndPraise();
  void Praise(float delay);  // if it hasn't been said yet
  void ForceActionAnimation();
  void SwitchNextPuzzle();
  void GoToNextPuzzle();
  void ToNextPuzzle();
  void MinimumLoopReached(bool goToLobby);
  void LoopReached();
  void DeactivatePuzzle(bool fromButton);
  void GoToLobby();

  std::vector<Ref<PuzzleBase>> arrayPuzzles;
  Ref<AbstractExitButton> _exitButton;
  Ref<BalloonSpawner> SC_BallonSpawner;
  Ref<GameEndBalloonSpawner> SC_GameEndBalloon;
  Ref<ItemParticleSystem> PS_Success, PS_Click;
  float gameEndBalloonTime = 15, forceSwitchNextTime = 10;

  std::string _categoryID;  // the island's scene is "Map_" and this

  Ref<PuzzleLevelBase> _PLB_puzzleLevel;
  Ref<MapController> mapController;
  int _puzzleRunCount = 0;
  bool _isFirstRun = true, _isAnimalSoundOn = false, _owesPraise = false;
};

}  // namespace lumo::Puzzles
