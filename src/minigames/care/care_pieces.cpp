#include "minigames/care/care_pieces.h"

#include "framework/core/manager_time.h"

namespace lumo::Care {

REGISTER_TYPE(CarePlace)

void After(const Ref<Component>& owner, float seconds, std::function<void()> action) {
  ManagerTime::Delay(seconds, {&*owner, std::move(action)});
}

void CarePlace::Touching() {
  if (state == kOpen) HighlightPlace(_touching, this, _hoverScale, 0.1f, _hoverSound);
}

}  // namespace lumo::Care
