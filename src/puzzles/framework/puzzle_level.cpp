#include "puzzles/framework/puzzle_level.h"

#include "framework/ui/utils.h"

namespace lumo::Puzzles {

REGISTER_TYPE(PuzzleLevelStandard)

void PuzzleLevelBase::Init(const Items& templates, const Kinds& kinds) {
  _arrayObjectTemplates = templates;
  PB_arrayPuzzles = kinds;
}

Ref<ItemObject> PuzzleLevelBase::InitializeItem(const Ref<ItemObject>& original) {
  Ref<ItemObject> item = original->Instantiate();
  item->transform->SetParent(transform);  // so that it goes with the map
  return item;
}

void PuzzleLevelBase::BeginWithNewItem(bool isFirstPuzzle) {
  _previosCharacter = std::exchange(_currentCharacter, InitializeItem(_arrayObjectTemplates.at(_elementIndex)));
  _currentCharacter->SetAnimationActive(false);
  _currentCharacter->SetColliderActive(false);
  _currentPuzzle->StartPuzzle(_currentCharacter, isFirstPuzzle);
}

void PuzzleLevelBase::OnParalexEnd() {
  if (_previousPuzzle && _previousPuzzle != _currentPuzzle) _previousPuzzle->Clear();
  _currentCharacter->SetColliderActive(true);
  DestroyItem(_previosCharacter);
  if (!_currentPuzzle->useSliceExtraItem) _currentPuzzle->Show();  // else the bush shows it
}

void PuzzleLevelBase::OnPuzzleDone() {
  _currentPuzzle->Hide();
  _currentCharacter->SetAnimationActive(true);
  _currentCharacter->SetColliderActive(true);
}

void PuzzleLevelBase::DeactivatePuzzle(bool) {
  for (auto& kind : {std::exchange(_currentPuzzle, nullptr), std::exchange(_previousPuzzle, nullptr)}) {
    if (!kind) continue;
    kind->Hide();
    kind->Clear();
  }
  DestroyItem(_currentCharacter);
  DestroyItem(_previosCharacter);
}

void PuzzleLevelBase::DestroyItem(Ref<ItemObject>& item) {
  if (item) Destroy(Ref<SceneObject>(item->object));
  item = nullptr;
}

void PuzzleLevelStandard::StartPuzzle(const std::string& objID, const std::string&) {
  Utils::Shuffle(_arrayObjectTemplates);
  for (size_t i = 0; i < _arrayObjectTemplates.size(); ++i)
    if (_arrayObjectTemplates[i]->Name() == objID) _elementIndex = i;
  _currentPuzzleIndex = static_cast<size_t>(Random::Range(0, static_cast<int>(PB_arrayPuzzles.size())));
  _currentPuzzle = PB_arrayPuzzles.at(_currentPuzzleIndex);
  BeginWithNewItem(false);
}

void PuzzleLevelStandard::SwitchNextPuzzle() {
  _previousPuzzle = std::exchange(_currentPuzzle, GetNextPuzzle());
  _elementIndex = (_elementIndex + 1) % _arrayObjectTemplates.size();
  BeginWithNewItem(false);
  _previosCharacter->Leave();
}

Ref<PuzzleBase> PuzzleLevelStandard::GetNextPuzzle() {
  _currentPuzzleIndex = (_currentPuzzleIndex + 1) % PB_arrayPuzzles.size();
  if (_currentPuzzleIndex == 0) Utils::Shuffle(PB_arrayPuzzles);
  return PB_arrayPuzzles[_currentPuzzleIndex];
}

}  // namespace lumo::Puzzles
