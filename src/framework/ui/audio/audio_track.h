#pragma once

#include "framework/ui/audio/pooled_voice.h"

namespace lumo {

class AudioTrackSO;

// A voice of the track-based sound service.
class AudioSystemSource : public PooledVoice {
 public:
  Ref<AudioTrackSO> AudioTrack;  // none when idle

  void Play(const Ref<AudioTrackSO>& track, AUDIO_TYPE type);

 protected:
  std::string SoundName() const override;  // the clip's
  bool IsOn(AUDIO_TYPE type) const override;
  void ForgetSound() override { AudioTrack = nullptr; }
};

// Something to be heard, as an asset: games hold one and needn't know of which kind it is.
class AudioTrackBaseSO : public DataAsset {
 public:
  // The callback is given the words at once, not when the sound begins.
  virtual Ref<AudioSystemSource> Play(Callback<std::string> subtitlesCallback = {}) = 0;
  virtual void Stop() = 0;
  virtual bool IsPlaying() = 0;
  virtual std::vector<Ref<AudioSystemSource>> GetPlayingAudioSources() = 0;
};

// All kinds but the localised one, which chooses among these.
class PlayableAudioTrackSO : public AudioTrackBaseSO {};

struct AudioTrackSetting {
  bool IsLooping = false;
  float Volume = 1, TimeFade = 0, TimeDelay = 0;
  RECORD(IsLooping, Volume, TimeFade, TimeDelay)
};

class AudioTrackSettingsSO : public DataAsset {
  FIELDS(DataAsset, audioTrackSetting)
  AudioTrackSetting audioTrackSetting;
};

// One clip and the way it is played.
class AudioTrackSO : public PlayableAudioTrackSO {
  FIELDS(AudioTrackBaseSO, _subtitle, _audioClip, _setting)
  const std::string& Subtitle() const { return _subtitle; }
  const Ref<lumo::AudioClip>& AudioClip() const { return _audioClip; }
  float Length() const { return _audioClip ? _audioClip->length : 0; }
  const Ref<AudioTrackSettingsSO>& Setting() const { return _setting; }
  void SetAudioClip(const Ref<lumo::AudioClip>& clip) { _audioClip = clip; }
  void SetSettings(const Ref<AudioTrackSettingsSO>& settings) { _setting = settings; }
  const AudioTrackSetting& Settings() const;

  Ref<AudioSystemSource> Play(Callback<std::string> subtitlesCallback = {}) override;
  void Stop() override;
  bool IsPlaying() override;
  std::vector<Ref<AudioSystemSource>> GetPlayingAudioSources() override;

 private:
  std::string _subtitle;
  Ref<lumo::AudioClip> _audioClip;
  Ref<AudioTrackSettingsSO> _setting;  // shared by many; the app's default when there is none
};

}  // namespace lumo
