/*
 * Links track assets with the voices that play them. A track passes itself to AudioManager, which
 * picks a voice, and the voice turns the track's settings into the values that Begin takes.
 */
#include "framework/ui/audio/audio_track.h"

#include "framework/ui/audio/audio_manager.h"

namespace lumo {

REGISTER_TYPE(AudioSystemSource)
REGISTER_TYPE(AudioTrackSettingsSO)
REGISTER_TYPE(AudioTrackSO)

std::string AudioSystemSource::SoundName() const {
  return AudioTrack && AudioTrack->AudioClip() ? AudioTrack->AudioClip()->name : "";
}

bool AudioSystemSource::IsOn(AUDIO_TYPE type) const {
  // Whatever isn't an effect follows the background switch.
  return type == AUDIO_TYPE::EFFECT ? AudioManager::SoundOnEffects() : AudioManager::SoundOnBackgrounds();
}

void AudioSystemSource::Play(const Ref<AudioTrackSO>& track, AUDIO_TYPE type) {
  // Leaves before AudioTrack is set, so the voice doesn't claim a track it can't play.
  if (!track->AudioClip()) return;
  AudioTrack = track;
  const AudioTrackSetting& settings = track->Settings();
  // A background loops even when its settings have IsLooping off.
  Begin(track->AudioClip(), {.type = type,
                             .volume = settings.Volume,
                             .timeFade = settings.TimeFade,
                             .timeDelay = settings.TimeDelay,
                             .loop = settings.IsLooping || type == AUDIO_TYPE::BACKGROUND});
}

const AudioTrackSetting& AudioTrackSO::Settings() const {
  // Static because a reference to it is returned; it means full volume with no fade, delay or
  // loop.
  static const AudioTrackSetting none;
  if (_setting) return _setting->audioTrackSetting;
  Log::Warning("AudioTrackSO: " + name + " has no settings assigned.");
  return none;
}

Ref<AudioSystemSource> AudioTrackSO::Play(Callback<std::string> subtitlesCallback) {
  return AudioManager::PlayEffect(this, std::move(subtitlesCallback));
}
void AudioTrackSO::Stop() { AudioManager::StopAudio(this); }
bool AudioTrackSO::IsPlaying() { return AudioManager::IsPlaying(this); }
std::vector<Ref<AudioSystemSource>> AudioTrackSO::GetPlayingAudioSources() {
  return {AudioManager::GetPlayingAudioSource(this)};
}

}  // namespace lumo
