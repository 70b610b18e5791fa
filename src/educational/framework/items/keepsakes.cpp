#include "educational/framework/items/keepsakes.h"

#include "engine/puppet/puppet.h"

namespace lumo::Educational {

REGISTER_TYPE(Keepsakes)

void Keepsakes::OnWake() {
  for (auto& thing : _things) thing->SetActive(false);
}

void Keepsakes::Follow(EducationalGames_GameBase& game) {
  if (_comeWithAnswers) game.onCorrectAction.Add(this, [this] { CallLater(_delay, {this, [this] { Add(); }}); });
  game.onCelebrate.Add(this, &Keepsakes::Party);
  game.onProgressUpdate.Add(Callback<int, int>(this, [this](int round, int rounds) {
    if (round > rounds && _endsWithLastStar) Party();  // some games end without a celebration
  }));
}

std::string Keepsakes::Note(size_t step) {
  static constexpr std::array kMarimba = {"c4", "d4", "e4", "f4", "g4", "a4", "b4", "c5"};
  static constexpr std::array kXylophone = {"d5", "e5"};
  if (step < kMarimba.size()) return std::string("fx_instruments_marimba_") + kMarimba[step];
  return std::string("fx_instruments_xylophone_") + kXylophone.at((step - kMarimba.size()) % kXylophone.size());
}

void Keepsakes::Count(int number) { StartRoutine(AddOneByOne(number)); }

Routine Keepsakes::AddOneByOne(int number) {
  constexpr float kBetween = 0.2f;
  for (int i = 0; i < number; ++i) {
    Sounds::Play(Note(_count));
    Appear(nullptr);
    co_await Seconds(kBetween);
  }
}

void Keepsakes::PutAway() {
  StopRoutines();
  for (auto& thing : _things) {
    Tween::KillTarget(thing, true);  // it may still be growing
    thing->SetActive(false);
  }
  _count = 0;
}

void Keepsakes::Add(const Ref<Sprite>& picture) {
  if (_count < _things.size()) _things[_count]->Get<SpriteRenderer>()->sprite = picture;
  Add();
}

void Keepsakes::AddAll() {
  while (_count < _things.size()) Appear(nullptr);
}

void Keepsakes::Add(const Ref<SpriteRenderer>& won) {
  if (_count == _things.size()) return;
  Sounds::Play(_sound);
  Appear(won);
}

void Keepsakes::Appear(const Ref<SpriteRenderer>& won) {
  constexpr float kFlight = 0.5f;
  if (_count == _things.size()) return;
  const Ref<Transform>& thing = _things[_count++];
  const Vec3 place = thing->LocalPosition(), scale = thing->LocalScale();
  thing->SetActive(true);
  if (auto puppet = thing->Get<Puppet>(); puppet && puppet->HasClip("happy")) puppet->Play("happy");
  if (won && _takePictures) {
    Ref<SpriteRenderer> picture = thing->GetInChildren<SpriteRenderer>();
    picture->sprite = won->sprite;
    picture->color = won->color;
    thing->SetPosition(won->Position());
    Tween::JumpLocal(thing, place, {.power = 1, .duration = kFlight});
  } else if (_comesFrom != Vec2()) {
    thing->SetLocalPosition(place + Vec3(_comesFrom));
    Tween::JumpLocal(thing, place, {.power = 1, .duration = kFlight});
  }
  Tween::Scale(thing, scale, kFlight).SetFrom(0.0f).SetEase(Ease::OutBack);
  if (_isOver) HopForJoy(thing, place, kFlight);
}

void Keepsakes::Party() {
  constexpr float kBeat = 0.12f;
  if (std::exchange(_isOver, true)) return;
  for (auto& animator : GetAllInChildren<Animator>()) animator->SetTrigger("Party");
  for (size_t i = 0; i < _count; ++i) HopForJoy(_things[i], _things[i]->LocalPosition(), kBeat * static_cast<float>(i));
}

void Keepsakes::HopForJoy(const Ref<Transform>& thing, Vec3 place, float delay) {
  if (_hop == 0) return;
  Tween::JumpLocal(thing, place, {.power = _hop, .duration = 0.45f})
      .SetDelay(delay)
      .SetLoops(6)
      .SetTarget(this);  // the lobby ends the tweens of the game's own things
}

}  // namespace lumo::Educational
