#include "educational/framework/count_aloud.h"

#include "educational/framework/sounds.h"
#include "framework/ui/audio/speech.h"

namespace lumo::Educational {

Routine CountAloud(size_t things, std::function<void(size_t)> show, CountingPace pace) {
  constexpr size_t kTen = 10;
  co_await NextFrame();  // the praise is on its way by then
  co_await Speech::Silence();
  for (size_t i = 0; i < things; ++i) {
    show(i);
    if (pace.tenAtOnce && i + 1 < kTen) continue;
    Sounds::Play(Sounds::Number(pace.first + pace.step * static_cast<int>(i)));
    co_await Seconds(pace.beat);
    co_await Speech::Silence();
  }
}

Routine CountAloud(std::vector<Mover> things, CountingPace pace) {
  const size_t count = things.size();
  return CountAloud(count, [things = std::move(things)](size_t i) { SwellWhenCounted(things[i]); }, pace);
}

void SwellWhenCounted(const Mover& thing) {
  constexpr Vec3 kSwell{0.2f, 0.2f};
  if (thing.transform && !Tween::IsTweening(thing.transform)) Tween::PunchScale(thing, kSwell, {.duration = 0.4f});
}

}  // namespace lumo::Educational
