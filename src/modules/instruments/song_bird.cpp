/*
 * Leads a player through a song by perching on the key to be played next. FlyTo forgets the pack,
 * so that OnUpdate notices the instrument's pack and calls BeginSong. Hear moves on for the right
 * key alone, and the last note leads to Celebrate, which begins another song when it is over.
 */
#include "modules/instruments/song_bird.h"

#include "framework/ui/audio/manager_sounds.h"
#include "toolkit/effects/any_of.h"

namespace lumo::Instruments {

REGISTER_TYPE(SongBird)

void SongBird::FlyTo(const Ref<InstrumentBase>& instrument) {
  _instrument = instrument;
  _pack = nullptr;
  transform->SetParent(instrument->transform);
}

void SongBird::OnUpdate() {
  if (_instrument && _instrument->ActiveDataPack() != _pack) BeginSong();
}

void SongBird::BeginSong() {
  constexpr float flight = 1, arc = 2.5f;
  _pack = _instrument->ActiveDataPack();
  _note = 0;
  // The count runs on from pack to pack, and the remainder keeps it in range: a count of 4 with
  // three songs picks index 1.
  _song = _pack && !_pack->songs.empty() ? _pack->songs[_songs++ % _pack->songs.size()] : "";
  SR_Bird->SetActive(!_song.empty());
  if (_song.empty()) return;
  HopOn(flight, arc);
  Tween::Scale(this, NextKey()->transform->WorldScale().y, flight).SetTarget(SR_Bird);  // goes on while it hops
}

Ref<KeyBase> SongBird::NextKey() const {
  // '1' is index 0 and '3' is index 2. Callers make sure that _note lies within the song.
  return _instrument->_keyBaseComponentList.at(static_cast<size_t>(_song[_note] - '1'));
}

void SongBird::Hear(const Ref<KeyBase>& key) {
  constexpr float hop = 0.25f, height = 1;
  // After the last note _note equals the length, so playing on during the celebration changes
  // nothing.
  if (_note >= _song.size() || key != NextKey()) return;
  if (++_note == _song.size()) return Celebrate();
  HopOn(hop, height);
}

void SongBird::HopOn(float seconds, float height) {
  const Vec3 place = transform->Parent()->ToLocal(NextKey()->Perch());
  SR_Bird->flipX = place.x > transform->LocalPosition().x;
  SR_Bird->transform->SetAngle(0);
  Tween::KillTarget(this);
  Tween::JumpLocal(this, place, {.power = height, .duration = seconds}).OnComplete(this, [this] {
    constexpr float nods = 0.4f;
    // Nods on the spot without end, until the next hop or the celebration kills it.
    Tween::JumpLocal(this, transform->LocalPosition(), {.power = 0.25f, .duration = nods}).SetLoops(-1);
  });
}

// It turns a loop in the air, and then it knows another song.
void SongBird::Celebrate() {
  constexpr float rise = 2.5f, loop = 0.8f;
  _instrument->Cheer();
  notes->Play();
  ManagerSounds::PlayEffect(AnyOf("fx_tx_lumo_success_", 9));
  Tween::KillTarget(this);
  Sequence()
      .Append(Tween::JumpLocal(this, transform->LocalPosition(), {.power = rise, .jumps = 3, .duration = 3 * loop}))
      .Join(Tween::RotateLocal(SR_Bird, {0, 0, 360}, loop, TurnMode::FullTurn))
      .SetTarget(this)
      .OnComplete(this, &SongBird::BeginSong);
}

}  // namespace lumo::Instruments
