#pragma once

#include "educational/framework/sounds.h"
#include "toolkit/effects/effects.h"
#include "toolkit/effects/refuse.h"

// How things of all families say no, and how animals hop.
namespace lumo::Educational {

void Flash(const Ref<Renderer>& renderer, Color wrong, Color normal);  // twice

Sequence Rock(const Ref<Transform>& rocked, float degrees);  // to either side, and a rest
void RockInRed(const Ref<Transform>& rocked, const Pictures& pictures, Callback<> afterwards, float degrees = 10);
void ShakeInRed(const Ref<Transform>& shaken, const Ref<Renderer>& renderer, Callback<> afterwards = {});

// A wrong card twitches downwards. `home` is its local position.
void TwitchOnce(const Ref<Transform>& card, Vec3 home);
void TwitchTwice(const Ref<Transform>& card, Vec3 home);

// A wrong balloon wobbles in its red stroke; one that still wobbles stops.
void WobbleInStroke(const Ref<Component>& balloon, const Ref<Renderer>& stroke, float restingScale);

// One tween for the way and one for the hops, so that long frames can't make it land beside its place.
Tween HopAlong(const Ref<Transform>& animal, float endX, int hops, float height, float seconds);

// They hop one after the other, each with its note.
struct HopsInTurn {
  float height = 0.7f, hop = 0.3f, beat = 0.16f, delay = 0;
};
void HopInTurn(const std::vector<Mover>& row, const HopsInTurn& hops,
               const std::function<std::string(size_t)>& note = Sounds::Note);

}  // namespace lumo::Educational
