/*
 * Keeps the one random generator that all shuffles draw from, and makes an object hover by three
 * endless swings, of x, y and turn, which are stopped together through their shared target.
 */
#include "balloon/utils.h"

#include "toolkit/effects/floating_item.h"

namespace lumo::BalloonAdventure {

RandomGenerator& Utils::SharedGenerator() {
  static PerRun<std::optional<RandomGenerator>> _rng;
  return _rng ? *_rng : _rng.emplace(Random::NewSeed());
}

void Utils::StartFloatingInTheAir(const Ref<Transform>& obj) {
  Ref<Transform> floating = obj;
  // Read once, before any swing moves it: with rest.x at 2, a side of 1 leads to 2.035.
  Vec3 rest = obj->LocalPosition();
  SwingForEver(obj, 1.1f, Ease::InOutQuad,
               [=](float side, float seconds) { return Tween::MoveLocalX(floating, rest.x + 0.035f * side, seconds); });
  SwingForEver(obj, 1.4f, Ease::Linear,
               [=](float side, float seconds) { return Tween::MoveLocalY(floating, rest.y + 0.2f * side, seconds); });
  SwingForEver(obj, 1, Ease::InSine,
               [=](float side, float seconds) { return Tween::Rotate(floating, {0, 0, 8 * side}, seconds); });
}

void Utils::StopFloatingInAir(const Ref<Transform>& obj, Vec3 localPosition) {
  // Killed first, or a running swing would move it again.
  Tween::KillTarget(obj);
  obj->SetLocalPosition(localPosition);
  obj->SetAngles({});
}

}  // namespace lumo::BalloonAdventure
