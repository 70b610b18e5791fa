#include "app/sea_lobby/sea_friend.h"

#include "framework/ui/audio/manager_sounds.h"

namespace lumo {

REGISTER_TYPE(SeaFriend)

void SeaFriend::OnPointerClick(PointerEvent&) {
  constexpr float seconds = 0.7f;
  if (_hop.IsActive()) return;
  ManagerSounds::PlayEffect(_sound);
  ManagerSounds::PlayEffect(_name, 0, 0.3f);
  _hop = Tween::PunchScale(this, {0.2f, 0.2f, 0}, {.duration = seconds, .vibrato = 3});
  if (_height > 0) Tween::JumpLocal(this, transform->LocalPosition(), {.power = _height, .duration = seconds});
}

}  // namespace lumo
