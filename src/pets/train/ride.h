#pragma once

#include "pets/train/passengers.h"

namespace lumo::Pets {

// The train. It drives in at the start and out at the end; between the stops it bobs while the land slides past.
class ItemVehicle : public Component {
  FIELDS(Component, WagonsList, FlagAnimator, _bodies, _wheels)
  std::vector<Ref<Item_Wagon>> WagonsList;  // the first carries the yard's pet

  Routine EnterFrame(float time);
  Routine ExitFrame(float time);
  void MovingContentFloat();
  void StopMovingContentFloat();

 private:
  Routine DriveTo(float x, float time, Ease ease);

  Ref<Animator> FlagAnimator;
  std::vector<Ref<Transform>> _bodies, _wheels;  // each rests at its parent's place
};

}  // namespace lumo::Pets
