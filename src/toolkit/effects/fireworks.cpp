#include "toolkit/effects/fireworks.h"

#include "framework/ui/audio/manager_sounds.h"
#include "framework/ui/utils.h"
#include "toolkit/effects/any_of.h"

namespace lumo {

REGISTER_TYPE(Fireworks)

Routine Fireworks::Burst() {
  WorldBox area = Utils::ScreenBounds2D();
  area.extents = Utils::GetPercent(area.extents, areaSize);
  for (Ref<ItemParticleSystem> burst = bursts.at(0);;) {
    co_await Seconds(0.8f);
    burst = Utils::GetRandomUniqueFromLists(bursts, {burst});
    burst->SetPosition(Utils::GetRandomPoint(area));
    burst->Play();
    PlaySounds();
  }
}

void Fireworks::PlaySounds() {
  ManagerSounds::PlayEffect(AnyOf("fx_balloons", 3));
  ManagerSounds::PlayEffect("fx_successhigh5", 0, 0.1f);
}

}  // namespace lumo
