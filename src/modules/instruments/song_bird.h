#pragma once

#include "modules/instruments/instrument.h"

namespace lumo::Instruments {

// A bird that knows songs: it sits on the key that comes next, and hops on when that one is played. Whoever plays
// something else may do so; the bird waits.
class SongBird : public Component {
  FIELDS(Component, SR_Bird, notes)
  void FlyTo(const Ref<InstrumentBase>& instrument);
  void Hear(const Ref<KeyBase>& key);
  void OnUpdate() override;

 private:
  void BeginSong();
  void HopOn(float seconds, float height);
  void Celebrate();
  Ref<KeyBase> NextKey() const;

  Ref<SpriteRenderer> SR_Bird;
  Ref<ParticleSystem> notes;
  Ref<InstrumentBase> _instrument;
  Ref<DataSoundPack> _pack;  // whose song it is
  std::string _song;         // a digit for each key, from 1
  size_t _note = 0, _songs = 0;
};

}  // namespace lumo::Instruments
