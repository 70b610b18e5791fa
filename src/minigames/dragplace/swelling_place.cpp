#include "minigames/dragplace/swelling_place.h"

namespace lumo::DragPlace {

void SwellingPlace::Touching() {
  if (_touching) return;
  TouchingOut(false);
  _touching = true;
  ManagerSounds::PlayEffect(_hoverSound);
  Tween::Scale(Swollen(), _swell, 0.1f);
}

void SwellingPlace::TouchingOut(bool anim) {
  if (anim && !_touching) return;
  _touching = false;
  Tween::KillTarget(Swollen());
  if (!anim) return Swollen()->SetLocalScale(1);
  Tween::Scale(Swollen(), 1.0f, 0.1f);
}

bool SwellingPlace::Accept(const Ref<ItemDrag>& product) {
  if (!std::exchange(canTake, false)) return false;
  currentItemProduct = product;
  product->SetState(ItemDrag::kTaken);
  return true;
}

}  // namespace lumo::DragPlace
