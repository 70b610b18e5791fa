#pragma once

#include "puzzles/animals/animals_analytics.h"
#include "puzzles/animals/finish_screen.h"
#include "puzzles/framework/paralex.h"
#include "puzzles/framework/puzzle_level.h"
#include "toolkit/effects/balloon_system.h"
#include "toolkit/effects/effects.h"

namespace lumo::Puzzles {

struct ProgressBar {
  Ref<Transform> ProgressBarTransform;
  Ref<SpriteRenderer> _SR_progressSpriteActive;  // its width is the progress
  RECORD(ProgressBarTransform, _SR_progressSpriteActive)
  void SetProgress(size_t solved);
};

// One animal goes through six puzzles, its bath and its meal among them; then the child may pick the next one.
class PuzzleLevel_Animals : public PuzzleLevelBase {
  FIELDS(PuzzleLevelBase, _PB_arrayPuzzleBase, _scenePuzzleIDs, PB_progressBar, _PE_particleSmoke, _IPS_explosion,
         _BS_balloonSystem, AFS_finishScreen, _balloonParalex)
  METHODS(PuzzleLevelBase, Trigger_ButtonClick_Exit)

  void Init(const Items& templates, const Kinds& kinds) override;
  void StartPuzzle(const std::string& objID, const std::string& startedFrom) override;
  void OnPuzzleDone() override;
  void SwitchNextPuzzle() override;
  void DeactivatePuzzle(bool fromButton) override;
  void Trigger_ButtonClick_Exit();  // of the finish screen

 private:
  Routine Celebrate();
  void RestartPuzzles(std::string id);
  void CountSceneBalloons();

  Kinds _PB_arrayPuzzleBase;
  std::vector<std::string> _scenePuzzleIDs;  // the puzzle scene's kinds that fill the run up to six
  ProgressBar PB_progressBar;
  Ref<ParticleElement> _PE_particleSmoke;
  Ref<ItemParticleSystem> _IPS_explosion;
  Ref<BalloonSystem> _BS_balloonSystem;
  Ref<Animals_FinishScreen> AFS_finishScreen;
  Ref<BalloonParalex> _balloonParalex;
  Animals_Analytics _animalsAnalytics;
};

}  // namespace lumo::Puzzles
