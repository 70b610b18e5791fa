#include "educational/framework/items/guests.h"

#include "educational/framework/sounds.h"

namespace lumo::Educational {

// With the middle of its picture, which may stand above its own place.
static Sequence FlyTo(const Mover& thing, Vec3 place, float shrinksTo) {
  constexpr float kFlight = 0.5f;
  if (const Ref<SpriteRenderer> picture = thing.transform->GetInChildren<SpriteRenderer>())
    place -= (Vec3(picture->WorldBounds().Center()) - thing.transform->Position()) * shrinksTo;
  Tween::KillTarget(thing.transform);  // it may still pulse for being right
  Sounds::Play("fx_page17");
  Sequence flight;
  flight.Append(Tween::Jump(thing, place, {.power = 1.2f, .duration = kFlight}))
      .Join(Tween::Scale(thing, thing.transform->LocalScale() * shrinksTo, kFlight))
      .SetTarget(thing.transform);
  return flight;
}

void Feed(const Ref<Puppet>& guest, const Mover& food) {
  constexpr float kBite = 0.22f;
  guest->Play("eat");
  Sequence meal = FlyTo(food, guest->Bone("mouth")->Position(), 0.4f);
  Vec3 size = food.transform->LocalScale() * 0.4f;
  for (float left : {0.7f, 0.4f, 0.0f})
    meal.AppendCallback([] { Sounds::Play("fx_bite"); }).Append(Tween::Scale(food, size * left, kBite));
}

void HandOver(const Ref<Puppet>& guest, const Mover& toy) {
  constexpr float kShrinksTo = 0.5f, kBelowMouth = 0.3f;
  Vec3 arms = guest->Bone("chest")->Position();
  float size = kShrinksTo;
  if (const Ref<SpriteRenderer> picture = toy.transform->GetInChildren<SpriteRenderer>()) {
    const float height = picture->WorldBounds().height, top = guest->Bone("mouth")->Position().y - kBelowMouth;
    size = std::min(size, (top - guest->WorldBounds().y) / height);  // before a little one, no lower than its feet
    arms.y = std::min(arms.y, top - height * size / 2);
  }
  FlyTo(toy, arms, size);
  guest->Play("happy");
}

}  // namespace lumo::Educational
