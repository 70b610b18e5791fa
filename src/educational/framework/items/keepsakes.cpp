#include "educational/framework/items/keepsakes.h"

namespace lumo::Educational {

REGISTER_TYPE(Keepsakes)

void Keepsakes::OnWake() {
  for (auto& thing : _things) thing->SetActive(false);
}

void Keepsakes::Follow(EducationalGames_GameBase& game) {
  if (_comeWithAnswers) game.onCorrectAction.Add(this, [this] { Add(); });
  game.onCelebrate.Add(this, &Keepsakes::Party);
  game.onProgressUpdate.Add(Callback<int, int>(this, [this](int round, int rounds) {
    if (round > rounds && _endsWithLastStar) Party();  // some games end without a celebration
  }));
}

void Keepsakes::Add(const Ref<SpriteRenderer>& won) {
  constexpr float kFlight = 0.5f;
  if (_count == _things.size()) return;
  const Ref<Transform>& thing = _things[_count++];
  const Vec3 place = thing->LocalPosition(), scale = thing->LocalScale();
  thing->SetActive(true);
  Sounds::Play(_sound);
  if (won && _takePictures) {
    Ref<SpriteRenderer> picture = thing->GetInChildren<SpriteRenderer>();
    picture->sprite = won->sprite;
    picture->color = won->color;
    thing->SetPosition(won->Position());
    Tween::JumpLocal(thing, place, {.power = 1, .duration = kFlight});
  }
  Tween::Scale(thing, scale, kFlight).SetFrom(0.0f).SetEase(Ease::OutBack);
}

void Keepsakes::Party() {
  constexpr float kBeat = 0.12f;
  if (std::exchange(_isOver, true)) return;
  for (auto& animator : GetAllInChildren<Animator>()) animator->SetTrigger("Party");
  if (_hop == 0) return;
  for (size_t i = 0; i < _count; ++i)
    Tween::JumpLocal(_things[i], _things[i]->LocalPosition(), {.power = _hop, .duration = 0.45f})
        .SetDelay(kBeat * static_cast<float>(i))
        .SetLoops(6)
        .SetTarget(this);  // the lobby ends the tweens of the game's own things
}

}  // namespace lumo::Educational
