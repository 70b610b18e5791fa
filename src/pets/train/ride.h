#pragma once

#include "pets/train/passengers.h"

namespace lumo::Pets {

// The train. It drives in to where the scene has it at the start and out at the end; between the stops it bobs while
// the land slides past.
class ItemVehicle : public Component {
  FIELDS(Component, WagonsList, FlagAnimator)
  std::vector<Ref<Item_Wagon>> WagonsList;  // the first carries the yard's pet
  Event<> PositionEnterAction;              // it has arrived

  using Component::SetPosition;
  Routine SetPosition(float time, Ease ease, float from, float to);  // shows it and drives it there
  Routine EnterFrame(float time);
  Routine ExitFrame(float time, Ease ease);
  void MovingContentFloat() { SetMoving(true); }
  void StopMovingContentFloat() { SetMoving(false); }
  void OnWake() override;

 private:
  Routine DriveTo(float x, float time, Ease ease);
  void SetMoving(bool isMoving);

  Ref<Animator> FlagAnimator;
  Vec3 _defPos;
};

}  // namespace lumo::Pets
