#pragma once

#include "engine/particles/particles.h"
#include "puzzles/scene/puzzle_base.h"
#include "toolkit/minigame/progress_indicator.h"

namespace lumo::Puzzles {

// Decides which item and which kind of round come next. The puzzle scene keeps the time and calls it.
class PuzzleLevelBase : public Component {
  FIELDS(Component, _minimumLoopCount)
  using Items = std::vector<Ref<ItemObject>>;
  using Kinds = std::vector<Ref<PuzzleBase>>;
  static constexpr float kSwitchDelay = 0.1f;  // from the switch to the transition, for a level that asks for it

  Event<bool> OnMinimumLoopReached;                 // true: to the lobby after the balloons
  Event<std::string, std::string> OnRestartPuzzle;  // on which item, and started from where
  Event<bool> OnExit;                               // true: by the exit button
  Event<> OnFinish;                                 // the level shows an end of its own
  Kinds PB_arrayPuzzles;

  virtual void Init(const Items& templates, const Kinds& kinds);
  virtual void StartPuzzle(const std::string& objID, const std::string& startedFrom) = 0;
  virtual void OnParalexEnd();
  virtual void OnPuzzleDone();
  virtual void SwitchNextPuzzle() = 0;
  virtual void GameplayLoopReached() {}
  virtual void DeactivatePuzzle(bool fromButton);

  void BalloonsShowed(int amount) { balloonShowed += amount; }
  void BalloonsPopped() { ++balloonsPopped; }
  const Ref<ItemObject>& GetCurrentCharacter() const { return _currentCharacter; }
  const Ref<PuzzleBase>& GetCurrentPuzzle() const { return _currentPuzzle; }
  int GetMinimumLoopCount() const { return _minimumLoopCount; }
  bool GetShowNextButton() const { return _showNextButton; }
  bool GetUseDelay() const { return _useDelay; }

 protected:
  void BeginWithNewItem(bool isFirstPuzzle);
  Ref<ItemObject> InitializeItem(const Ref<ItemObject>& original);
  void DestroyItem(Ref<ItemObject>& item);

  Items _arrayObjectTemplates;
  Ref<PuzzleBase> _previousPuzzle, _currentPuzzle;
  Ref<ItemObject> _previosCharacter, _currentCharacter;
  size_t _currentPuzzleIndex = 0, _elementIndex = 0;
  int _minimumLoopCount = 16;
  int balloonsPopped = 0, balloonShowed = 0;
  bool _useDelay = false, _showNextButton = true;
};

// The tapped item first, then the island's others in turn; every pass through the kinds has a new order.
class PuzzleLevelStandard : public PuzzleLevelBase {
  FIELDS(PuzzleLevelBase, SC_Progress, _confetti)
  void StartPuzzle(const std::string& objID, const std::string& startedFrom) override;
  void OnPuzzleDone() override;
  void SwitchNextPuzzle() override;
  void GameplayLoopReached() override;
  void DeactivatePuzzle(bool fromButton) override;

 private:
  Ref<PuzzleBase> GetNextPuzzle();
  void Gather();
  Routine Parade();

  Ref<ProgressIndicator> SC_Progress;
  Ref<ParticleSystem> _confetti;                 // at the party
  std::map<std::string, Palette> _chosenColors;  // by item
  Items _parade;
};

}  // namespace lumo::Puzzles
