#include "toolkit/scenery/grows_with_stars.h"

#include "framework/ui/audio/manager_sounds.h"
#include "toolkit/effects/effects.h"

namespace lumo {

REGISTER_TYPE(GrowsWithStars)

void GrowsWithStars::OnWake() {
  for (auto& part : parts) part->SetActive(false);
}

Routine GrowsWithStars::Grow() {
  for (size_t i = 0; i < parts.size(); ++i) {
    co_await Until([this, i] { return IsDue(i); });
    co_await Seconds(delay);
    PopUp(parts[i]);
    if (!sound.empty()) ManagerSounds::PlayEffect(sound);
  }
  co_await Until([this] { return stars->Count() > 0 && stars->Win(); });
  co_await Seconds(0.4f);
  if (Ref<Animator> animator = Get<Animator>()) animator->SetTrigger("Whole");
  whole.Raise();
}

bool GrowsWithStars::IsDue(size_t part) const {
  auto lit = static_cast<size_t>(stars->AddedCount()), all = static_cast<size_t>(stars->Count());
  return lit > 0 && (part + 1) * all <= lit * parts.size();
}

}  // namespace lumo
