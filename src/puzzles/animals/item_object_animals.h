#pragma once

#include "puzzles/items/item_object.h"

namespace lumo::Puzzles {

// Lets a scene's buttons and animations move an animal that is only made while the scene runs. No island uses it yet.
class ItemObject_Animals : public Component {
  FIELDS(Component, IO_object)
  METHODS(Component, SetHappyAnimation, SetIdleAnimation)
  void Init(const Ref<ItemObject>& obj) { IO_object = obj; }
  void SetHappyAnimation() { IO_object->PlayActionAnimation(); }
  void SetIdleAnimation() { IO_object->PlayIdleAnimation(); }

 private:
  Ref<ItemObject> IO_object;
};

}  // namespace lumo::Puzzles
