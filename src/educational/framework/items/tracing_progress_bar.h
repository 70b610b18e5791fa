#pragma once

#include "engine/engine.h"

namespace lumo::Educational {

// One symbol of the row: pale until it is its turn, in the child's colour once it is traced.
class ItemTracingProgressBarPart : public Component {
  FIELDS(Component, _numberText, _filledOutlineColor)
  Ref<Label> _numberText;
  Color _filledOutlineColor;

  void SetData(const std::string& value);
  const std::string& GetID() const { return _progressBarPartID; }
  void Spawn();
  void Activate(bool isActive);
  void UpdateNumber(Color color);

 private:
  std::string _progressBarPartID;
};

// Template "TracingProgressBar": the symbols that the child traces in this game.
class TracingProgressBar : public Component {
  FIELDS(Component, _itemTracingProgressBarPartGO, _itemProgressBarParentTR)
  void Initialize(const std::vector<std::string>& numbers);  // once a game
  void Spawn() { StartRoutine(SpawnOneByOne()); }
  void ActivateCurrent(const std::string& index);
  Ref<Transform> GetCurrentNumber() const { return _currentProgressBarPart->transform; }
  void SetCurrentNumberFilled(Color color);

 private:
  Routine SpawnOneByOne();
  Ref<ItemTracingProgressBarPart> _itemTracingProgressBarPartGO, _currentProgressBarPart;
  Ref<Transform> _itemProgressBarParentTR;  // lays the parts out
  std::vector<Ref<ItemTracingProgressBarPart>> _arrayParts;
};

}  // namespace lumo::Educational
