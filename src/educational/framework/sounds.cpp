#include "educational/framework/sounds.h"

namespace lumo::Educational {

float Sounds::Play(const Sound& sound) {
  if (sound.name.empty()) return 0;
  // Only a name finds the line of another language.
  bool byName = !sound.clip || sound.name.starts_with("fx_tx_");
  Ref<ItemAudioSource> voice = byName ? ManagerSounds::PlayEffect(sound.name) : ManagerSounds::PlayEffect(sound.clip);
  if (!voice) voice = ManagerSounds::GetPlayingAudioSource(sound.name);  // asked for twice in a row
  return voice ? voice->SecondsLeft() : 0;
}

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

std::string Sounds::Note(size_t step) {
  static constexpr std::array kMarimba = {"c4", "d4", "e4", "f4", "g4", "a4", "b4", "c5"};
  static constexpr std::array kXylophone = {"d5", "e5"};
  if (step < kMarimba.size()) return std::string("fx_instruments_marimba_") + kMarimba[step];
  return std::string("fx_instruments_xylophone_") + kXylophone.at((step - kMarimba.size()) % kXylophone.size());
}

void Sounds::PlayIfNumber(const std::string& answer, const std::string& character) {
  if (!answer.empty() && std::ranges::all_of(answer, [](char each) { return '0' <= each && each <= '9'; }))
    PlayUnlessPlaying(character + answer);
}

Routine Sounds::Say(Sound sound) {
  float length = Play(sound);
  if (length > 0 && (ManagerSounds::SoundsOn() || ManagerSounds::SoundOnEffects())) co_await Seconds(length);
}

}  // namespace lumo::Educational
