#include "educational/framework/items/keepsakes.h"

#include "engine/puppet/puppet.h"
#include "toolkit/effects/effects.h"
#include "toolkit/layout/item_sprite_sizer.h"

namespace lumo::Educational {

REGISTER_TYPE(Keepsakes)

static constexpr float kToTheStage = 0.8f;

void Keepsakes::OnWake() {
  for (auto& thing : _things) thing->SetActive(false);
}

void Keepsakes::Follow(EducationalGames_GameBase& game) {
  if (_comeWithAnswers) game.onCorrectAction.Add(this, [this] { CallLater(_delay, {this, [this] { Add(); }}); });
  game.onParty.Add(this, &Keepsakes::Party);
}

// ---- they come
// The tweens of the game's things end when the guide walks on: these belong to the keepsakes themselves.

static Ref<SpriteRenderer> PictureOf(const Ref<Transform>& thing) {
  const Ref<ItemSpriteSizer> sizer = thing->Get<ItemSpriteSizer>();
  return sizer ? sizer->SR_Sprite : thing->GetInChildren<SpriteRenderer>();
}

Ref<Transform> Keepsakes::Add(const Ref<Sprite>& picture, std::optional<Vec3> from, float delay) {
  const Ref<Transform> thing = Appear(from, delay);
  if (!thing) return nullptr;
  CallLater(delay, {this, [this] { Sounds::Play(_sound); }});
  if (picture) PictureOf(thing)->sprite = picture;
  if (auto sizer = thing->Get<ItemSpriteSizer>()) sizer->SetSprite(nullptr);  // fits it into its box
  return thing;
}

Ref<Transform> Keepsakes::Add(const Ref<SpriteRenderer>& won) {
  const Ref<Transform> thing = Add(won->sprite, won->Position());
  if (thing) PictureOf(thing)->color = won->color;
  return thing;
}

void Keepsakes::AddAll() {
  while (_count < _things.size()) Appear();
}

RoutineHandle Keepsakes::Count(int number) {
  return StartRoutine(CountAloud(static_cast<size_t>(number), [this](size_t) { Appear(); }));
}

Ref<Transform> Keepsakes::Appear(std::optional<Vec3> from, float delay) {
  constexpr float kFlight = 0.5f;
  if (_count == _things.size()) return nullptr;
  const Ref<Transform>& thing = _things[_count++];
  Tween::KillId(thing);  // it may still be leaving
  const Vec3 place = thing->LocalPosition(), scale = thing->LocalScale();
  thing->SetActive(true);
  if (auto puppet = thing->Get<Puppet>(); puppet && puppet->HasClip("happy")) puppet->Play("happy");
  _lastLands = Time::Now() + delay + kFlight;
  if (_isOver) HopForJoy(thing, delay + kFlight);
  thing->SetLocalPosition(place + Vec3(_comesFrom));
  if (from) thing->SetPosition(*from);
  if (thing->LocalPosition() != place)
    Tween::JumpLocal(thing, place, {.power = 1, .duration = kFlight}).SetDelay(delay).SetTarget(this);
  Tween::Scale(thing, scale, kFlight).SetFrom(0.0f).SetEase(Ease::OutBack).SetDelay(delay).SetTarget(this);
  return thing;
}

void Keepsakes::PutAway() {
  StopRoutines();
  Tween::KillTarget(this, true);  // they may still be growing
  for (; _count > 0; --_count) PopAway(_things[_count - 1]);
}

// What belongs to a picture stays where it is while that hops: a hat, a box, a window.
static Tween Hop(const Ref<Transform>& thing, float height, int halves) {
  const Ref<Transform> who = thing->Get<ItemSpriteSizer>() ? PictureOf(thing)->transform : thing;
  return Tween::MoveLocalY(who, who->LocalPosition().y + height, 0.25f)
      .SetEase(Ease::OutQuad)
      .SetLoops(halves, LoopType::Yoyo);
}

void Keepsakes::BounceLast(int count) {
  for (size_t i = _count - static_cast<size_t>(count); i < _count; ++i) Hop(_things[i], 2, 4).SetTarget(this);
}

// ---- they celebrate

void Keepsakes::Party() {
  _isOver = true;
  Sounds::Play(_finaleSound);
  if (_fireworks) _fireworks->Play();
  for (auto& animator : GetAllInChildren<Animator>()) animator->SetTrigger("Party");
  if (_stage) {
    Tween::Move(this, _stage->Position(), kToTheStage).SetEase(Ease::InOutSine).SetTarget(this);
    Tween::Scale(this, _stage->LocalScale(), kToTheStage).SetTarget(this);
  }
  if (_finale == Finale::Ride) StartRoutine(Ride());
  if (_finale == Finale::Tumble) Tumble();
  if (_finale == Finale::Hop) HopInTurn();
}

void Keepsakes::HopInTurn() {
  constexpr float kBeat = 0.15f;
  for (size_t i = 0; i < _count; ++i) {
    const auto number = static_cast<float>(i), middle = static_cast<float>(_count - 1) / 2;
    if (_spread > 0) Tween::MoveLocalX(_things[i], (number - middle) * _spread, kToTheStage).SetTarget(this);
    if (i < _seats.size()) TakeSeat(_things[i], _seats[i], i + 1 == _count ? _lastLands - Time::Now() : 0);
    HopForJoy(_things[i], kBeat * number);
  }
}

void Keepsakes::TakeSeat(const Ref<Transform>& thing, const Ref<Transform>& seat, double landsIn) {
  const float delay = std::max(0.0f, static_cast<float>(landsIn));
  Tween::Jump(thing, seat->Position(), {.power = 1, .duration = kToTheStage}).SetDelay(delay).SetTarget(this);
  Tween::Scale(thing, seat->LocalScale(), kToTheStage).SetDelay(delay).SetTarget(this);
}

void Keepsakes::HopForJoy(const Ref<Transform>& thing, float delay) {
  if (_hop > 0) Hop(thing, _hop, -1).SetDelay(delay).SetTarget(this);
}

// On a turning platform, of which the front half is seen. Each goes up and down on its pole.
Routine Keepsakes::Ride() {
  constexpr float kSecondsInSight = 5, kRisesInSight = 3;
  for (float time = 0;; time += Time::Delta()) {
    for (size_t i = 0; i < _count; ++i) {
      const float seat = (static_cast<float>(i) + 0.5f) / static_cast<float>(_count);
      const float way = std::fmod(seat + time / kSecondsInSight, 1.0f), angle = (way - 0.5f) * kPi;
      const Vec3 place{_spread * std::sin(angle), _hop * std::sin(2 * kPi * (seat + kRisesInSight * way))};
      const float size = std::min(1.0f, 2 * std::cos(angle)), mounted = std::min(1.0f, time / kToTheStage);
      _things[i]->SetLocalPosition(Lerp(_things[i]->LocalPosition(), place, mounted));
      _things[i]->SetLocalScale(Lerp(_things[i]->LocalScale().x, size, mounted));
    }
    co_await NextFrame();
  }
}

// A house of cards falls.
void Keepsakes::Tumble() {
  constexpr float kFall = 0.6f, kSpread = 2;
  for (size_t i = 0; i < _count; ++i) {
    const Vec3 place = _things[i]->LocalPosition();
    Tween::JumpLocal(_things[i], Vec3{place.x * kSpread, -0.3f * static_cast<float>(i % 2)},
                     {.power = 0.8f, .duration = kFall + 0.05f * static_cast<float>(i)})
        .SetEase(Ease::OutBounce)
        .SetTarget(this);
    Tween::RotateLocal(_things[i], {0, 0, Random::Range(-25.0f, 25.0f)}, kFall).SetTarget(this);
  }
}

}  // namespace lumo::Educational
