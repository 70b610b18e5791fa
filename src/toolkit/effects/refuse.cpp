#include "toolkit/effects/refuse.h"

#include "framework/ui/audio/manager_sounds.h"

namespace lumo {

Callback<> Blush(const Pictures& pictures, Color color) {
  struct Look {
    Ref<Renderer> picture;
    Color color;
    Ref<Material> material;
  };
  std::vector<Look> own;
  const Ref<Material> blush = Assets::Find<Material>("blush");
  for (auto& picture : pictures) {
    if (!picture) continue;
    Color before = std::exchange(picture->color, color);
    if (picture->material == blush) continue;  // whoever made it blush first knows its own look
    own.push_back({picture, before, picture->material});
    if (!picture->material && !picture.As<Label>()) picture->material = blush;
  }
  return [own = std::move(own)]() mutable {
    for (auto& look : std::exchange(own, {})) {
      if (!look.picture) continue;
      look.picture->color = look.color;
      look.picture->material = look.material;
    }
  };
}

Sequence Refuse(const Mover& thing, const Pictures& pictures, const Refusal& refusal) {
  Callback<> getOver = Blush(pictures);
  Sequence steps;
  if (refusal.shake > 0) {
    steps.Append(Tween::ShakeRotation(
        thing, {.duration = refusal.shake, .strength = refusal.strength, .vibrato = 0, .randomness = 1}));
  }
  steps.AppendInterval(refusal.pause).AppendCallback(getOver);
  return steps.SetTarget(thing.transform).OnEndedOrKilled(getOver);
}

void SayTryAgain(int& counter, float delay) {
  if (counter == 0) ManagerSounds::PlayEffect("fx_tx_try_again", 0, delay);
  counter = (counter + 1) % 2;
}

}  // namespace lumo
