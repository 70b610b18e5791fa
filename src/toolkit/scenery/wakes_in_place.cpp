#include "toolkit/scenery/wakes_in_place.h"

#include "framework/ui/audio/manager_sounds.h"
#include "toolkit/effects/effects.h"

namespace lumo {

REGISTER_TYPE(WakesInPlace)

static constexpr float kArrives = 0.4f;
static constexpr float kVolume = 0.5f;  // under the word that is being said

void WakesInPlace::OnUpdate() {
  const Ref<ItemDrag> thing = Get<ItemDrag>();
  if (face) face->order = thing->SR_Body->order;
  const bool isInPlace = thing->state == ItemDrag::kTaken;
  if (isInPlace == _isAwake) return;
  Show(isInPlace);
  if (!isInPlace || sound.empty()) return;
  CallLater(kArrives, {this, [this] { ManagerSounds::PlayEffect(sound, 0, 0, false, {}, kVolume); }});
}

void WakesInPlace::Show(bool isAwake) {
  _isAwake = isAwake;
  if (!face) return;
  face->SetActive(isAwake);
  if (isAwake) PopUp(face, 0.3f).SetDelay(kArrives);
}

}  // namespace lumo
