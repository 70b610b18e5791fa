#include "educational/maths/classic/fruit_basket.h"

namespace lumo::Educational::Maths {

REGISTER_TYPE(ItemBasket)

void ItemBasket::JumpIn(float height, float duration) {
  Vec3 home = Position();
  SetPosition(home - Vec3(0, 10));
  transform->SetLocalScale(1);
  Sequence()
      .Append(Tween::Move(this, home + Vec3(0, height), duration / 2))
      .Append(Tween::Move(this, home, duration / 2))
      .SetTarget(this)
      .OnComplete(this, [this] { SR_Shadow->SetEnabled(true); });
}

void ItemBasket::SetUpscaled(bool up) {
  if (std::exchange(_isUpscaled, up) == up) return;
  Sounds::PlayUnlessPlaying("fx_page17");
  Tween::Scale(this, up ? 1.15f : 1, 0.2f);
}

void ItemBasket::Catch(const Ref<DraggableItemBase>& fruit, Vec3 place, float height, float duration, bool isLocal) {
  fruit->SortingBehaviour->SetDraggingSort();
  fruit->_itemInteractable->MoveToLocationWithJump(place, height, duration, isLocal, nullptr,
                                                   {this, [fruit] { fruit->SortingBehaviour->SetRestingSort(); }});
}

}  // namespace lumo::Educational::Maths
