#include "toolkit/scenery/wakes_in_place.h"

namespace lumo {

REGISTER_TYPE(WakesInPlace)

void WakesInPlace::OnUpdate() {
  Ref<ItemDrag> thing = Get<ItemDrag>();
  face->order = thing->SR_Body->order;
  bool isInPlace = thing->state == ItemDrag::kTaken;
  if (isInPlace == face->object->IsActive()) return;
  face->SetActive(isInPlace);
  if (isInPlace)
    Tween::Scale(face, face->transform->LocalScale(), 0.3f).SetFrom(0.0f).SetEase(Ease::OutBack).SetDelay(0.4f);
}

}  // namespace lumo
