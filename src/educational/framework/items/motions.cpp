#include "educational/framework/items/motions.h"

namespace lumo::Educational {

static constexpr Vec3 kTwitch{-0.1f, -0.1f};

void Flash(const Ref<Renderer>& renderer, Color wrong, Color normal) {
  Sequence()
      .AppendCallback([=] { renderer->color = wrong; })
      .AppendInterval(0.15f)
      .AppendCallback([=] { renderer->color = normal; })
      .AppendInterval(0.1f)
      .SetLoops(2)
      .SetTarget(renderer);
}

Sequence Rock(const Ref<Transform>& rocked, float degrees) {
  Sequence rocking;
  for (float angle : {degrees, -degrees, 0.0f}) rocking.Append(Tween::Rotate(rocked, {0, 0, angle}, 0.1f));
  return rocking.AppendInterval(0.3f).SetTarget(rocked);
}

void RockInRed(const Ref<Transform>& rocked, const Pictures& pictures, Callback<> afterwards, float degrees) {
  Rock(rocked, degrees).OnComplete(std::move(afterwards)).OnEndedOrKilled(Blush(pictures));
}

void ShakeInRed(const Ref<Transform>& shaken, const Ref<Renderer>& renderer, Callback<> afterwards) {
  // Not the transform's: going home would end it half-way.
  Refuse(shaken, {renderer}).SetTarget(renderer).OnComplete(std::move(afterwards));
}

void TwitchOnce(const Ref<Transform>& card, Vec3 home) {
  Tween::KillTarget(card);
  Tween::MoveLocal(card, home + kTwitch, 0.1f)
      .SetEase(Ease::InOutBounce)
      .SetLoops(2, LoopType::Yoyo)
      .OnEndedOrKilled(&*card, [card, home] { card->SetLocalPosition(home); });
}

void TwitchTwice(const Ref<Transform>& card, Vec3 home) {
  Tween::MoveLocal(card, card->LocalPosition() + kTwitch, 0.1f)
      .SetEase(Ease::InOutBounce)
      .SetLoops(2)
      .OnComplete(&*card, [card, home] { Tween::MoveLocal(card, home, 0.2f); });
}

void WobbleInStroke(const Ref<Component>& balloon, const Ref<Renderer>& stroke, float restingScale) {
  constexpr const char* kWobble = "Scale";
  Tween::KillId(kWobble);
  stroke->SetActive(true);
  Tween::ShakeScale(balloon, {.duration = 0.3f, .strength = 1, .vibrato = 0, .randomness = 0})
      .SetId(kWobble)
      .OnEndedOrKilled(&*balloon, [=] {
        stroke->SetActive(false);
        balloon->transform->SetLocalScale(restingScale);
      });
}

Tween HopAlong(const Ref<Transform>& animal, float endX, int hops, float height, float seconds) {
  Tween::MoveX(animal, endX, seconds).SetEase(Ease::Linear);
  return Tween::MoveY(animal, animal->Position().y + height, seconds / static_cast<float>(2 * hops))
      .SetEase(Ease::Linear)
      .SetLoops(2 * hops, LoopType::Yoyo);
}

void HopInTurn(const std::vector<Mover>& row, const HopsInTurn& hops, const std::function<std::string(size_t)>& note) {
  for (size_t i = 0; i < row.size(); ++i)
    Tween::JumpLocal(row[i], row[i].transform->LocalPosition(), {.power = hops.height, .duration = hops.hop})
        .SetDelay(hops.delay + hops.beat * static_cast<float>(i))
        .OnStart([sound = note(i)] { Sounds::Play(sound); });
}

}  // namespace lumo::Educational
