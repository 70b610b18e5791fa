#include "toolkit/scenery/grows_with_stars.h"

#include "framework/ui/audio/manager_sounds.h"
#include "toolkit/effects/effects.h"
#include "toolkit/minigame/mini_game_base.h"

namespace lumo {

REGISTER_TYPE(GrowsWithStars)

void GrowsWithStars::OnWake() {
  for (auto& part : parts) part->SetActive(false);
}

void GrowsWithStars::OnFirstFrame() {
  StartRoutine(Grow());
  if (stars) return;
  FindFirst<MiniGameBase>(true)->CallBack_OnGameEnd.Add(
      this, [this](std::string how) { _isOver = _isOver || how == MiniGameBase::kWin; });
}

Routine GrowsWithStars::Grow() {
  for (size_t i = 0; i < parts.size(); ++i) {
    co_await Until([this, i] { return IsDue(i); });
    co_await Seconds(delay);
    PopUp(parts[i]);
    if (!sound.empty()) ManagerSounds::PlayEffect(sound);
  }
  co_await Until([this] { return IsWon(); });
  co_await Seconds(0.4f);
  if (Ref<Animator> animator = Get<Animator>()) animator->SetTrigger("Whole");
  whole.Raise();
}

bool GrowsWithStars::IsDue(size_t part) const {
  if (!stars) return IsWon();
  auto lit = static_cast<size_t>(stars->AddedCount()), all = static_cast<size_t>(stars->Count());
  return lit > 0 && (part + 1) * all <= lit * parts.size();
}

}  // namespace lumo
