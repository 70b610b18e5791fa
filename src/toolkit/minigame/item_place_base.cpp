#include "toolkit/minigame/item_place_base.h"

#include "framework/ui/audio/manager_sounds.h"

namespace lumo {

REGISTER_TYPE(ItemPlaceBase)

void ItemPlaceBase::Touching() {
  if (_touching) return;
  ManagerSounds::PlayEffect("fx_page17");
  _touching = true;
  Tween::KillTarget(transform);
  transform->SetLocalScale(1);
  Tween::Scale(this, 1.18f, 0.1f);
}

void ItemPlaceBase::TouchingOut(bool anim) {
  if (anim && !_touching) return;
  _touching = false;
  Tween::KillTarget(transform);
  if (anim) {
    Tween::Scale(this, 1.0f, 0.1f);
  } else {
    transform->SetLocalScale(1);
  }
}

}  // namespace lumo
