#include "puzzles/animals/animals_level.h"

#include "framework/core/analytics/analytics_manager.h"
#include "framework/core/analytics/module_game_analytics.h"
#include "framework/ui/audio/manager_sounds.h"

namespace lumo::Puzzles {

REGISTER_TYPE(PuzzleLevel_Animals)

void PuzzleLevel_Animals::Init(const Items& templates, const Kinds& kinds) {
  PuzzleLevelBase::Init(templates, _PB_arrayPuzzleBase);
  for (auto& kind : kinds)
    if (Utils::Contains(_scenePuzzleIDs, kind->puzzleID)) PB_arrayPuzzles.push_back(kind);
  _useDelay = true;
  _minimumLoopCount = Animals_Analytics::kPuzzlesInARun;
  _BS_balloonSystem->Init();
  AFS_finishScreen->Init(templates);
  AFS_finishScreen->OnAppeared.Add(this, [this] { OnFinish(); });
  AFS_finishScreen->OnNewSelected.Add(this, &PuzzleLevel_Animals::RestartPuzzles);
  for (auto& kind : PB_arrayPuzzles) kind->OnMistakeMade.Add(this, [this] { _animalsAnalytics.IncreaseMistakes(); });
  _balloonParalex->OnBalloonShowed.Add(this, [this](int amount) { _animalsAnalytics.IncreaseBallonsShowed(amount); });
  _balloonParalex->OnBallonPopped.Add(this, [this] { _animalsAnalytics.IncreaseBalloonPopped(); });
}

void PuzzleLevel_Animals::StartPuzzle(const std::string& objID, const std::string& startedFrom) {
  _showNextButton = true;
  balloonsPopped = balloonShowed = 0;
  PB_progressBar.ProgressBarTransform->SetActive(true);
  PB_progressBar.SetProgress(0);
  ModuleGameAnalytics::GameStart("Animals", "Animals", GameParameterBuilder().Add("started_from", startedFrom));
  auto found = std::ranges::find_if(_arrayObjectTemplates,
                                    [&](auto& animal) { return animal->objectID == objID || animal->Name() == objID; });
  _elementIndex = found == _arrayObjectTemplates.end() ? 0 : static_cast<size_t>(found - _arrayObjectTemplates.begin());
  Utils::Shuffle(PB_arrayPuzzles);
  _currentPuzzleIndex = 0;
  _currentPuzzle = PB_arrayPuzzles.at(0);
  BeginWithNewItem(true);
}

void PuzzleLevel_Animals::OnPuzzleDone() {
  PuzzleLevelBase::OnPuzzleDone();
  const size_t solved = _currentPuzzleIndex + 1;
  PB_progressBar.SetProgress(solved);
  _animalsAnalytics.IncreaseStreaks();
  if (solved < Animals_Analytics::kPuzzlesInARun) return;
  _showNextButton = false;
  StartRoutine(Celebrate());
}

void PuzzleLevel_Animals::SwitchNextPuzzle() {
  _PE_particleSmoke->SetPosition(_currentCharacter->center->Position());
  _PE_particleSmoke->Play();
  ManagerSounds::PlayEffect("fx_smoke1", 0, 0, false, {}, 0.4f);
  PopAway(_currentCharacter);
  Tween::MoveY(_currentCharacter, _PE_particleSmoke->Position().y, 0.2f);  // into the smoke, not down to its feet
  // A fresh copy of the animal goes on, so that what the last round clears away later can't spoil the next one.
  Sequence().AppendInterval(kSwitchDelay).SetTarget(this).OnComplete(this, [this] {
    _previousPuzzle = std::exchange(_currentPuzzle, PB_arrayPuzzles.at(++_currentPuzzleIndex));
    BeginWithNewItem(false);
  });
}

Routine PuzzleLevel_Animals::Celebrate() {
  co_await Seconds(1);
  _IPS_explosion->Play();
  AFS_finishScreen->SetRandomThumbnails(_currentCharacter->objectID);
  ManagerSounds::PlayEffect("fx_cartoonsuccess2");
  co_await Seconds(0.5f);
  ManagerSounds::PlayEffect("fx_children_cheer", 0, 0.7f);
  _BS_balloonSystem->Activate();
  co_await Seconds(8);
  _BS_balloonSystem->Hide(0);
  AFS_finishScreen->Show();
}

void PuzzleLevel_Animals::RestartPuzzles(std::string id) {
  DeactivatePuzzle(false);
  OnRestartPuzzle(id, "next");
}

void PuzzleLevel_Animals::Trigger_ButtonClick_Exit() {
  CountSceneBalloons();
  AnalyticsManager::LogEvent("animals_exit", "suggestions", AFS_finishScreen->GetThumbnailPattern());
  ModuleGameAnalytics::GameDone(_animalsAnalytics.GetAnalyticsDataDone());
  _animalsAnalytics.ResetParams();
  OnExit(false);
}

void PuzzleLevel_Animals::DeactivatePuzzle(bool fromButton) {
  StopRoutines();
  Tween::KillTarget(this);
  _IPS_explosion->Hide();
  _BS_balloonSystem->Hide(0);
  AFS_finishScreen->Hide();
  PB_progressBar.ProgressBarTransform->SetActive(false);
  CountSceneBalloons();
  if (fromButton && _currentPuzzle) {
    ModuleGameAnalytics::GameExit(_animalsAnalytics.GetAnalyticsDataExit(_currentPuzzle->puzzleID));
    _animalsAnalytics.ResetParams();
  }
  PuzzleLevelBase::DeactivatePuzzle(fromButton);
}

void PuzzleLevel_Animals::CountSceneBalloons() {
  _animalsAnalytics.IncreaseBallonsShowed(std::exchange(balloonShowed, 0));
  _animalsAnalytics.IncreaseBalloonPopped(std::exchange(balloonsPopped, 0));
}

void ProgressBar::SetProgress(size_t solved) {
  constexpr Vec2 perPuzzle{0.93f, 0.66f};
  _SR_progressSpriteActive->SetEnabled(solved > 0);
  _SR_progressSpriteActive->size = {perPuzzle.x * static_cast<float>(solved), perPuzzle.y};
}

}  // namespace lumo::Puzzles
