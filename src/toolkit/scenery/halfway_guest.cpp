#include "toolkit/scenery/halfway_guest.h"

#include "framework/ui/audio/manager_sounds.h"
#include "framework/ui/audio/speech.h"

namespace lumo {

REGISTER_TYPE(HalfwayGuest)

Routine HalfwayGuest::ComeBy() {
  constexpr float praise = 2.5f;  // until then the round is cheered
  co_await Until([this] { return IsHalfway(); });
  co_await Seconds(praise);
  co_await Speech::Silence();
  Get<Animator>()->SetTrigger("ComeBy");
  if (!sound.empty()) ManagerSounds::PlayEffect(sound);
}

}  // namespace lumo
