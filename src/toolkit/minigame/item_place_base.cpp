#include "toolkit/minigame/item_place_base.h"

#include "framework/ui/audio/manager_sounds.h"

namespace lumo {

REGISTER_TYPE(ItemPlaceBase)

void ItemPlaceBase::Touching() { HighlightPlace(_touching, this, 1.18f, 0.1f, "fx_page17"); }

void ItemPlaceBase::TouchingOut(bool anim) { UnhighlightPlace(_touching, this, anim, 0.1f); }

void HighlightPlace(bool& isTouched, const Mover& part, float scale, float seconds, const std::string& sound) {
  if (std::exchange(isTouched, true)) return;
  ManagerSounds::PlayEffect(sound);
  Tween::KillTarget(part.transform);
  part.transform->SetLocalScale(1);
  Tween::Scale(part, scale, seconds);
}

void UnhighlightPlace(bool& isTouched, const Mover& part, bool anim, float seconds) {
  if (!std::exchange(isTouched, false) && anim) return;
  Tween::KillTarget(part.transform);
  if (!anim) return part.transform->SetLocalScale(1);
  Tween::Scale(part, 1.0f, seconds);
}

}  // namespace lumo
