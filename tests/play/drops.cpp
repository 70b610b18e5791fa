/*
 * Finds out whether a held thing, laid on one place, would also reach another, and whether it
 * already lay on its right place when it was picked up. Families of games add their rules while
 * statics are built, and the question without arguments joins the findings of them all. An empty
 * string means there are none.
 */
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

constexpr float kSwell = 1.2f;

// It swells while a thing hangs over it; at rest its size is 1.
static Area Sized(const Collider& place, float size) {
  // Corners move by the ratio of the wanted size to the present one: at scale 1.2, a size of 1
  // gives 0.83 and draws them in.
  const float missing = size / std::clamp(place.transform->LocalScale().y, 1.0f, kSwell);
  Area area = place.WorldArea();
  for (Vec2& corner : area.points) corner = Lerp(Vec2(place.Position()), corner, missing);
  area.Measure();
  return area;
}

std::string FindAnswersByTap(Vec2 way) {
  std::string found;
  for (auto& thing : FindAll<ItemDrag>()) {
    if (thing->state != ItemDrag::kDragged || !thing->colliderProduct) continue;
    Rect held = thing->colliderProduct->WorldBounds();
    // This takes back the finger's way: bounds at 5 after a way of 2 are judged at 3.
    held.x -= way.x, held.y -= way.y;
    for (auto& place : FindAll<ItemPlaceBase>()) {
      const Ref<Collider> area = place->Get<Collider>();
      const bool isRight = area && area->IsTouchable() && place->placeID == thing->objectID;
      if (isRight && Sized(*area, 1).Overlaps(Area::Of(held)))
        found += "\n    \"" + thing->Name() + "\" on \"" + place->Name() + "\"";
    }
  }
  return found;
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
      // The position need not be the middle, so the thing moves by the difference: in hand at 3
      // with its middle at 3.5, it goes to 9.5 to lie on 10.
      thing->SetPosition(inHand + (lain - middle));
      if (Sized(*other.collider, kSwell).Overlaps(Area::Of(held->WorldBounds())))
        found += "\n    \"" + thing->Name() + "\" on \"" + place.collider->Name() + "\" reaches \"" +
                 other.collider->Name() + "\"";
    }
  }
  // It was moved only to measure; the finger still holds it here.
  thing->SetPosition(inHand);
  return found;
}

}  // namespace lumo
