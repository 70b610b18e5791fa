#pragma once

#include "engine/engine.h"

// In most games any place that a thing overlaps may take it. So a thing that is right on one place must reach no other:
// else a wrong answer flies to its right place, or a place swells on which nothing lies. Whenever the helpful child is
// about to let go, what it holds is first laid on every place that is there.
//
// Each family of games with things and places of its own names them in a test file, and what of a thing is judged while
// a finger holds it:
//
//   DROPS(ItemBunny, ItemBurrow, [](auto& bunny) { return bunny.IsHeld() ? bunny.template Get<Collider>() : nullptr; })

namespace lumo {

struct DropPlace {
  Ref<Collider> collider;
  Vec2 middle;
};

// Which places are too close to each other; or nothing.
std::string FindPlacesTooClose();

// Who only taps a thing isn't given the answer: what is held there, where it was picked up, isn't on its place yet.
std::string FindAnswersByTap(Vec2 way);  // of the finger since then

std::string FindPlacesTooClose(const Ref<Transform>& thing, const Ref<Collider>& held, Vec2 middle,
                               std::vector<DropPlace> places);
bool AddDropRule(std::string (*findPlacesTooClose)());

// The hint hand lays a thing's middle on that of its place.
template <class Part>
Vec2 MiddleOf(const Part& part) {
  if constexpr (requires { part.HelpPoint(); }) return part.HelpPoint();
  return part.Position();
}

template <class Thing, class Place, auto judged>
std::string FindPlacesTooCloseFor() {
  std::string found;
  for (auto& thing : FindAll<Thing>()) {
    const Ref<Collider> held = judged(*thing);
    if (!held) continue;
    std::vector<DropPlace> places;
    for (auto& place : FindAll<Place>()) places.push_back({place->template Get<Collider>(), MiddleOf(*place)});
    found += FindPlacesTooClose(thing->transform, held, MiddleOf(*thing), std::move(places));
  }
  return found;
}

}  // namespace lumo

#define DROPS(Thing, Place, ...) \
  static const bool drops##Thing = ::lumo::AddDropRule(::lumo::FindPlacesTooCloseFor<Thing, Place, __VA_ARGS__>);
