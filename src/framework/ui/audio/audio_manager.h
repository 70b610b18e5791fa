#pragma once

#include "framework/ui/audio/audio_track.h"

namespace lumo {

// Plays tracks: assets that hold a clip with its settings, or combine others. Makes itself on first use.
class AudioManager : public GenericSingletonClass<AudioManager> {
 public:
  static Ref<AudioSystemSource> PlayEffect(const Ref<AudioTrackSO>& audioTrack,
                                           const Callback<std::string>& subtitlesCallback = {});
  // Loops; when its clip plays already, only the volume changes.
  static Ref<AudioSystemSource> PlayBackground(const Ref<AudioTrackSO>& audioTrack);
  static void StopAudio(const Ref<AudioTrackBaseSO>& trackBase);  // the first voice that plays it
  static bool IsPlaying(const Ref<AudioTrackBaseSO>& track) { return static_cast<bool>(GetPlayingAudioSource(track)); }
  static Ref<AudioSystemSource> GetPlayingAudioSource(const Ref<AudioTrackBaseSO>& track);

  // By the name of the clip.
  static Ref<AudioSystemSource> GetPlayingAudioSource(const std::string& soundName);
  static void StopSound(const std::string& soundName, float timeFade = 0);
  static void ChangeVolume(const std::string& soundName, float volumeTo, float timeFade = 0);
  static void StopAllSounds();

  static bool SoundsOn() { return _SoundOn.IsOn(); }
  static bool SoundOnEffects() { return _SoundOnEffects.IsOn(); }
  static bool SoundOnBackgrounds() { return _SoundOnBackgrounds.IsOn(); }
  static void SetSoundsOn(bool on);
  static void SetSoundOnEffects(bool on);
  static void SetSoundOnBackgrounds(bool on);
  static void ChangeState() { SetSoundsOn(!SoundsOn()); }
  static void UpdateVolume();

  static inline PerRun<Event<>> CallBackChanged;  // after the master switch was set

  void OnInstanceAwake() override;

 private:
  using Voices = std::vector<Ref<AudioSystemSource>>;
  static Voices& AllVoices() { return Instance()->_audioSystemSourceList; }
  static void GiveSettings(const Ref<AudioTrackSO>& track);  // the default ones, if it has none
  static Ref<AudioSystemSource> PlayOnFreeVoice(const Ref<AudioTrackSO>& track, AUDIO_TYPE type);

  static constexpr SoundSwitch _SoundOn{"audio_manager_sound_on"}, _SoundOnEffects{"audio_manager_sound_on_effects"},
      _SoundOnBackgrounds{"audio_manager_sound_on_backgrounds"};

  Voices _audioSystemSourceList;
  Ref<AudioTrackSettingsSO> _defaultSettings;
};

}  // namespace lumo
