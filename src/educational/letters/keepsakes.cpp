#include "educational/letters/keepsakes.h"

#include "educational/framework/sounds.h"

namespace lumo::Educational::Letters {

REGISTER_TYPE(Keepsakes)

static constexpr float kToTheStage = 0.8f;

Ref<ItemSpriteSizer> Keepsakes::Add(const Ref<Sprite>& picture, Vec3 from, float delay) {
  constexpr float kFlight = 0.6f;
  const Ref<ItemSpriteSizer> thing = Next();
  thing->SetSprite(picture);
  const Vec3 place = thing->transform->LocalPosition();
  thing->SetPosition(from);
  Tween::JumpLocal(thing, place, {.power = 1.5f, .duration = kFlight}).SetDelay(delay);
  Tween::Scale(thing, 1, kFlight).SetDelay(delay);
  return thing;
}

Ref<ItemSpriteSizer> Keepsakes::Appear(const std::string& text) {
  const Ref<ItemSpriteSizer> thing = Next();
  Write(thing, text);
  Tween::Scale(thing, 1, 0.4f).SetEase(Ease::OutBack);
  return thing;
}

void Keepsakes::Write(const Ref<ItemSpriteSizer>& thing, const std::string& text) {
  thing->transform->Find("Text")->Get<Label>()->text = text;
}

void Keepsakes::BounceLast(int count) {
  for (size_t i = _count - static_cast<size_t>(count); i < _count; ++i) {
    const Ref<Transform> picture = _things[i]->SR_Sprite->transform;
    Tween::JumpLocal(picture, picture->LocalPosition(), {.power = 2, .jumps = 2, .duration = 1});
  }
}

void Keepsakes::Celebrate() {
  _danced = 0;
  for (size_t i = 0; i < _count; ++i) _places.push_back(_things[i]->transform->LocalPosition());
  Sounds::Play(_finaleSound);
  if (_fireworks) _fireworks->Play();
  if (_stage) {
    Tween::Move(this, _stage->Position(), kToTheStage).SetEase(Ease::InOutSine);
    Tween::Scale(this, _stage->LocalScale(), kToTheStage);
  }
  if (_finale == Finale::Tumble) Tumble();
}

// No tweens: the lobby ends those of a game that is over.
void Keepsakes::OnUpdate() {
  if (_danced < 0) return;
  _danced += Time::Delta();
  for (size_t i = 0; i < _count; ++i) {
    if (_finale == Finale::Hop) Hop(i);
    if (_finale == Finale::Ride) Ride(i);
  }
}

void Keepsakes::GoTo(size_t index, Vec3 place) {
  _things[index]->transform->SetLocalPosition(Lerp(_places[index], place, std::min(1.0f, _danced / kToTheStage)));
}

void Keepsakes::Hop(size_t index) {
  constexpr float kHopsPerSecond = 1.6f, kOneAfterTheOther = 0.3f;
  const auto number = static_cast<float>(index), middle = static_cast<float>(_count - 1) / 2;
  if (_spread > 0) GoTo(index, Vec3{(number - middle) * _spread, 0});
  const float hops = std::max(0.0f, _danced * kHopsPerSecond - number * kOneAfterTheOther);
  _things[index]->SR_Sprite->transform->SetLocalPosition(Vec3{0, _hopHeight * std::abs(std::sin(kPi * hops))});
}

// On a turning platform, of which the front half is seen. Each goes up and down on its pole.
void Keepsakes::Ride(size_t index) {
  constexpr float kSecondsInSight = 5, kRisesInSight = 3;
  const float seat = (static_cast<float>(index) + 0.5f) / static_cast<float>(_count);
  const float way = std::fmod(seat + _danced / kSecondsInSight, 1.0f), angle = (way - 0.5f) * kPi;
  GoTo(index, Vec3{_spread * std::sin(angle), _hopHeight * std::sin(2 * kPi * (seat + kRisesInSight * way))});
  _things[index]->transform->SetLocalScale(std::min(1.0f, 2 * std::cos(angle)));
}

// A house of cards falls.
void Keepsakes::Tumble() {
  constexpr float kFall = 0.6f, kSpread = 1.5f;
  for (size_t i = 0; i < _count; ++i) {
    const Vec3 place = _things[i]->transform->LocalPosition();
    Tween::JumpLocal(_things[i], Vec3{place.x * kSpread, -0.3f * static_cast<float>(i % 2)},
                     {.power = 0.8f, .duration = kFall + 0.05f * static_cast<float>(i)})
        .SetEase(Ease::OutBounce);
    Tween::RotateLocal(_things[i], {0, 0, Random::Range(-25.0f, 25.0f)}, kFall);
  }
}

}  // namespace lumo::Educational::Letters
