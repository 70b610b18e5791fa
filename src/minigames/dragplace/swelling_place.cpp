#include "minigames/dragplace/swelling_place.h"

namespace lumo::DragPlace {

void SwellingPlace::Touching() {
  if (!_touching) TouchingOut(false);  // what a kind of place adds to the swelling starts anew, too
  HighlightPlace(_touching, Swollen(), _swell, 0.1f, _hoverSound);
}

void SwellingPlace::TouchingOut(bool anim) { UnhighlightPlace(_touching, Swollen(), anim, 0.1f); }

bool SwellingPlace::Accept(const Ref<ItemDrag>& product) {
  if (!std::exchange(canTake, false)) return false;
  currentItemProduct = product;
  product->SetState(ItemDrag::kTaken);
  return true;
}

}  // namespace lumo::DragPlace
