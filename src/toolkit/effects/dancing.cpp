#include "toolkit/effects/dancing.h"

#include "engine/puppet/puppet.h"

namespace lumo {

static void Cheer(const Ref<Puppet>& puppet) {
  // Who sits or holds something moves only what is free.
  std::vector<std::string> clips = {"happy", "clap", "wave"};
  if (puppet->pose.empty()) clips.insert(clips.end(), {"dance", "jump"});
  std::erase_if(clips, [&](auto& clip) { return !puppet->HasClip(clip); });
  if (clips.empty()) return;
  const std::string clip = Random::Element(clips);
  if (clip == "dance") {
    puppet->PlayFor(clip, 2 * puppet->LengthOf(clip));
  } else {
    puppet->Play(clip);
  }
}

Routine KeepCheering() {
  constexpr float look = 0.3f, share = 0.4f;  // of the idle ones begin at each look
  while (true) {
    co_await Seconds(look);
    for (auto& puppet : FindAll<Puppet>())
      if (puppet->ClipName() == "idle" && Random::Value() < share) Cheer(puppet);
  }
}

void KeepHopping(const Ref<Transform>& thing, float height) {
  constexpr float up = 0.28f, rest = 0.15f;
  if (height <= 0 || thing->GetInChildren<Puppet>()) return;
  const Vec3 ground = thing->LocalPosition();
  Sequence hops;
  hops.SetTarget(thing);
  hops.Append(Tween::MoveLocalY(thing, ground.y + height, up).SetEase(Ease::OutQuad))
      .Append(Tween::MoveLocalY(thing, ground.y, up).SetEase(Ease::InQuad))
      .AppendInterval(Random::Range(rest, 2 * rest))
      .SetLoops(-1);
}

void JoinRing(const Ref<Transform>& thing, const Ref<SpriteRenderer>& body, float degrees, const Ring& ring) {
  constexpr float soon = 1;  // seconds
  // On a flat ring those at its ends would be closer together than the others.
  const float evenly = 28.6f * (ring.reach.x - ring.reach.y) / (ring.reach.x + ring.reach.y);  // degrees
  auto move = [=, from = Vec2(thing->Position())](float seconds) {
    const float turn = degrees + 360 * seconds / ring.lap;
    const Vec2 way = Rotated({1, 0}, turn + evenly * Rotated({1, 0}, 2 * turn).y);
    const Vec2 place = ring.middle + Vec2{ring.reach.x * way.x, ring.reach.y * way.y};
    body->flipX = (way.y < 0) != ring.looksRight;
    thing->SetPosition(Lerp(from, place, Clamp01(seconds / soon)));
  };
  const float curtain = 3 * ring.lap;
  Tween::Value(0, curtain, curtain, move).SetEase(Ease::Linear).SetTarget(thing);
}

}  // namespace lumo
