#include "framework/ui/audio/music.h"

#include "framework/ui/audio/manager_sounds.h"

namespace lumo {

static constexpr float kGiveWaySeconds = 0.4f, kComeBackSeconds = 0.5f;

void Music::Begin(const std::string& tune, float volume) {
  _tunes.erase(std::ranges::find(_tunes, tune, &Tune::name), _tunes.end());
  _tunes.push_back({tune, volume});
  for (auto& voice : FindAll<ItemAudioSource>())
    if (voice->source && IsTune(*voice->source->Clip()) && !voice->Plays(tune)) voice->StopSound(kGiveWaySeconds);
}

void Music::End(const std::string& tune) {
  auto ended = std::ranges::find(_tunes, tune, &Tune::name);
  if (ended == _tunes.end()) return;
  const bool wasHeard = ended + 1 == _tunes.end();
  _tunes.erase(ended);
  if (!wasHeard || _tunes.empty()) return;
  const Tune back = _tunes.back();
  ManagerSounds::PlayBackground(back.name, kComeBackSeconds, 0, back.volume);
}

}  // namespace lumo
