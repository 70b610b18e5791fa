/*
 * Plays tracks on a pool of voices that the single instance holds. A play call first makes sure
 * that the track has settings, then hands it to a free voice; stopping and volume changes search
 * the same pool, by track or by clip name. The sound switches are stored first and then applied to
 * all voices.
 */
#include "framework/ui/audio/audio_manager.h"

namespace lumo {

REGISTER_TYPE(AudioManager)

void AudioManager::OnInstanceAwake() {
  _dontDestroyOnLoad = true;
  _defaultSettings = Assets::Find<AudioTrackSettingsSO>("BaseSettings");
}

void AudioManager::GiveSettings(const Ref<AudioTrackSO>& track) {
  // Written into the track itself, so it is done once per track. It must come before playing, as
  // Settings() warns and falls back to plain values without it.
  if (!track->Setting()) track->SetSettings(Instance()->_defaultSettings);
}

Ref<AudioSystemSource> AudioManager::PlayOnFreeVoice(const Ref<AudioTrackSO>& track, AUDIO_TYPE type) {
  Ref<AudioSystemSource> voice = FreeVoice(AllVoices(), Instance()->transform);
  voice->Play(track, type);
  return voice;
}

Ref<AudioSystemSource> AudioManager::PlayEffect(const Ref<AudioTrackSO>& audioTrack,
                                                const Callback<std::string>& subtitlesCallback) {
  if (!audioTrack) {
    Log::Warning("Passed AudioTrackSO is null");
    return nullptr;
  }
  GiveSettings(audioTrack);
  Ref<AudioSystemSource> voice = PlayOnFreeVoice(audioTrack, AUDIO_TYPE::EFFECT);
  subtitlesCallback(audioTrack->Subtitle());
  return voice;
}

Ref<AudioSystemSource> AudioManager::PlayBackground(const Ref<AudioTrackSO>& audioTrack) {
  if (!audioTrack) return nullptr;
  GiveSettings(audioTrack);
  // Searched by clip name, not by track: when two tracks share a clip, the second only fades the
  // running voice to its own volume and starts no other.
  Ref<AudioSystemSource> playing =
      audioTrack->AudioClip() ? GetPlayingAudioSource(audioTrack->AudioClip()->name) : nullptr;
  if (!playing) return PlayOnFreeVoice(audioTrack, AUDIO_TYPE::BACKGROUND);
  playing->ChangeVolume(audioTrack->Settings().Volume, audioTrack->Settings().TimeFade);
  return playing;
}

Ref<AudioSystemSource> AudioManager::GetPlayingAudioSource(const Ref<AudioTrackBaseSO>& track) {
  // Every state but PASSIVE counts as playing. The asset itself is compared, so another track with
  // the same clip doesn't match.
  for (auto& voice : AllVoices())
    if (voice->state != SOURCE_STATE::PASSIVE && voice->AudioTrack == track) return voice;
  return nullptr;
}

void AudioManager::StopAudio(const Ref<AudioTrackBaseSO>& trackBase) {
  if (Ref<AudioSystemSource> voice = GetPlayingAudioSource(trackBase)) voice->StopSound();
}

Ref<AudioSystemSource> AudioManager::GetPlayingAudioSource(const std::string& soundName) {
  return PlayingVoice(AllVoices(), soundName);
}

void AudioManager::StopSound(const std::string& soundName, float timeFade) {
  // Goes on after a match, as several voices may play the same clip; StopAudio ends just one.
  for (auto& voice : AllVoices())
    if (voice->Plays(soundName)) voice->StopSound(timeFade);
}

void AudioManager::ChangeVolume(const std::string& soundName, float volumeTo, float timeFade) {
  for (auto& voice : AllVoices())
    if (voice->Plays(soundName)) voice->ChangeVolume(volumeTo, timeFade);
}

void AudioManager::StopAllSounds() {
  for (auto& voice : AllVoices()) voice->StopSound();
}

void AudioManager::UpdateVolume() {
  for (auto& voice : AllVoices()) voice->UpdateVolume();
}

void AudioManager::SetSoundOnEffects(bool on) {
  _SoundOnEffects.Set(on);
  // Voices that already sound must follow the new switch too.
  UpdateVolume();
}

void AudioManager::SetSoundOnBackgrounds(bool on) {
  _SoundOnBackgrounds.Set(on);
  UpdateVolume();
}

void AudioManager::SetSoundsOn(bool on) {
  _SoundOn.Set(on);
  // The master switch overwrites both others: effects that were off before are on after switching
  // all off and on again.
  SetSoundOnEffects(on);
  SetSoundOnBackgrounds(on);
  // Raised last, so that listeners find all three switches set.
  CallBackChanged.Raise();
}

}  // namespace lumo
