#pragma once

#include "educational/counting/card_row.h"

namespace lumo::Educational::Counting {

// Deals one card and turns it, at the start and whenever `isPressd` is set. No scene uses it yet.
class TestOutAnimation : public Component {
  FIELDS(Component, _cardCountable, _startPoint, isPressd)
  Ref<ItemCardCountable> _cardCountable;
  Ref<Transform> _startPoint;
  bool isPressd = false;

  void OnFirstFrame() override;
  void OnUpdate() override;

 private:
  Routine RotateCard();
};

}  // namespace lumo::Educational::Counting
