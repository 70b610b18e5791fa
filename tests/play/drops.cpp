#include "drops.h"

#include "toolkit/minigame/item_drag.h"
#include "toolkit/minigame/item_place_base.h"

namespace lumo {

DROPS(ItemDrag, ItemPlaceBase,
      [](auto& thing) { return thing.state == ItemDrag::kDragged ? thing.colliderProduct : nullptr; })

using DropRule = std::string (*)();

static std::vector<DropRule>& Rules() {
  static std::vector<DropRule> rules;
  return rules;
}

bool AddDropRule(DropRule rule) {
  Rules().push_back(rule);
  return true;
}

std::string FindPlacesTooClose() {
  std::string found;
  for (DropRule find : Rules()) found += find();
  return found;
}

// As it is while a thing hangs over it; at rest its size is 1.
static Area Swollen(const Collider& place) {
  constexpr float kSwell = 1.2f;
  const float missing = kSwell / std::clamp(place.transform->LocalScale().y, 1.0f, kSwell);
  Area area = place.WorldArea();
  for (Vec2& corner : area.points) corner = Lerp(Vec2(place.Position()), corner, missing);
  area.Measure();
  return area;
}

std::string FindPlacesTooClose(const Ref<Transform>& thing, const Ref<Collider>& held, Vec2 middle,
                               std::vector<DropPlace> places) {
  constexpr float kInexact = 0.15f;         // units towards the other place
  std::erase_if(places, [&](auto& place) {  // some things are places, too
    return !place.collider || place.collider == held || !place.collider->IsTouchable();
  });
  const Vec3 inHand = thing->Position();
  std::string found;
  for (const DropPlace& place : places) {
    for (const DropPlace& other : places) {
      if (&other == &place) continue;
      const Vec2 lain = place.middle + (other.middle - place.middle).Normalized() * kInexact;
      thing->SetPosition(inHand + (lain - middle));
      if (Swollen(*other.collider).Overlaps(Area::Of(held->WorldBounds())))
        found += "\n    \"" + thing->Name() + "\" on \"" + place.collider->Name() + "\" reaches \"" +
                 other.collider->Name() + "\"";
    }
  }
  thing->SetPosition(inHand);
  return found;
}

}  // namespace lumo
