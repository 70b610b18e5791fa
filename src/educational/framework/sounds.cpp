#include "educational/framework/sounds.h"

namespace lumo::Educational {

static std::string lastLine;

// Praise waits for the end of an answer ("seven"), but breaks off a question that an early child didn't need to hear.
static float MakeRoomForPraise() {
  constexpr float kLongestWait = 1;
  Ref<ItemAudioSource> voice = lastLine.empty() ? nullptr : ManagerSounds::GetPlayingAudioSource(lastLine);
  if (!voice || !voice->source) return 0;
  const float rest = voice->source->Length() - voice->source->Time();
  if (rest <= kLongestWait) return std::max(rest, 0.0f);
  voice->StopSound(0.1f);
  return 0;
}

static bool IsPraise(const std::string& line) {
  return line.find("_success_") != std::string::npos || line.ends_with("_well_done");
}

float Sounds::Play(const Sound& sound) {
  if (sound.name.empty()) return 0;
  float delay = 0;
  if (sound.name.starts_with("fx_tx_")) {
    if (IsPraise(sound.name) && sound.name != lastLine) delay = MakeRoomForPraise();
    lastLine = sound.name;
  }
  // Only a name finds the line of another language.
  bool byName = !sound.clip || sound.name.starts_with("fx_tx_");
  Ref<ItemAudioSource> voice =
      byName ? ManagerSounds::PlayEffect(sound.name, 0, delay) : ManagerSounds::PlayEffect(sound.clip);
  if (!voice) voice = ManagerSounds::GetPlayingAudioSource(sound.name);  // asked for twice in a row
  return voice && voice->source ? delay + voice->source->Length() : 0;
}

bool Sounds::IsSpeaking() { return IsPlaying(lastLine); }

void Sounds::PlayUnlessPlaying(const Sound& sound) {
  if (!IsPlaying(sound)) Play(sound);
}

void Sounds::Loop(const Sound& sound, float volume) {
  if (!sound.name.empty() && !IsPlaying(sound)) ManagerSounds::PlayEffect(sound.name, 0, 0, true, {}, volume);
}

void Sounds::Stop(const Sound& sound, float fadeSeconds) {
  if (!sound.name.empty()) ManagerSounds::StopSound(sound.name, fadeSeconds);
}

bool Sounds::IsPlaying(const Sound& sound) {
  return !sound.name.empty() && ManagerSounds::GetPlayingAudioSource(sound.name);
}

Routine Sounds::Say(Sound sound) {
  float length = Play(sound);
  if (length > 0 && (ManagerSounds::SoundsOn() || ManagerSounds::SoundOnEffects())) co_await Seconds(length);
}

}  // namespace lumo::Educational
