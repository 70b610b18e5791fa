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

enum class TrackAction { Play, Stop, IsPlaying, GetPlayingAudioSources };

// Hands on what it is asked to another track, if there is one.
template <class Base>
class ForwardingAudioTrack : public Base {
 public:
  Ref<AudioSystemSource> Play(Callback<std::string> subtitlesCallback = {}) override {
    Ref<AudioTrackBaseSO> track = TrackFor(TrackAction::Play);
    return track ? track->Play(std::move(subtitlesCallback)) : nullptr;
  }
  void Stop() override {
    if (Ref<AudioTrackBaseSO> track = TrackFor(TrackAction::Stop)) track->Stop();
  }
  bool IsPlaying() override {
    Ref<AudioTrackBaseSO> track = TrackFor(TrackAction::IsPlaying);
    return track && track->IsPlaying();
  }
  std::vector<Ref<AudioSystemSource>> GetPlayingAudioSources() override {
    Ref<AudioTrackBaseSO> track = TrackFor(TrackAction::GetPlayingAudioSources);
    return track ? track->GetPlayingAudioSources() : std::vector<Ref<AudioSystemSource>>();
  }

 protected:
  virtual Ref<AudioTrackBaseSO> TrackFor(TrackAction action) = 0;
};

// Each time one of many: a random one, or the first. All else is asked of the one played last.
class AudioTrackCollectionSO : public ForwardingAudioTrack<PlayableAudioTrackSO> {
  FIELDS(AudioTrackBaseSO, AudioTracksList, IsRandom)
  std::vector<Ref<AudioTrackBaseSO>> AudioTracksList;
  bool IsRandom = false;

 protected:
  Ref<AudioTrackBaseSO> TrackFor(TrackAction action) override;

 private:
  Ref<AudioTrackBaseSO> _currentSelectedTrack;
};

// Plays at the first call and then at every n-th.
class AudioTrackSkipSO : public ForwardingAudioTrack<PlayableAudioTrackSO> {
  FIELDS(AudioTrackBaseSO, AudioTrack, SkipValue)
  Ref<AudioTrackBaseSO> AudioTrack;
  int SkipValue = 1;

 protected:
  Ref<AudioTrackBaseSO> TrackFor(TrackAction action) override;

 private:
  int _index = -1;
};

struct SequenceTrackData {
  Ref<AudioTrackSO> AudioTrack;
  float AdditionalDelay = 0;
  bool IsPlaceHolder = false;
  RECORD(AudioTrack, AdditionalDelay, IsPlaceHolder)
  void SetAudioTrack(const Ref<AudioTrackSO>& track);  // of placeholders only
};

// One after the other, with pauses.
class AudioTrackSequenceSO : public PlayableAudioTrackSO {
  FIELDS(AudioTrackBaseSO, _replayIfAlreadyPlaying, _audioTrackDelayDataList)
  void ClearAudioTrackList() { _audioTrackDelayDataList.clear(); }
  void AddAudioTrack(const Ref<AudioTrackSO>& item) { _audioTrackDelayDataList.push_back({.AudioTrack = item}); }
  // The placeholders take these tracks in order.
  void MargeSequence(const std::vector<Ref<AudioTrackSO>>& additionalTracksList);

  Ref<AudioSystemSource> Play(Callback<std::string> subtitlesCallback = {}) override;  // gives no voice
  void Stop() override;
  bool IsPlaying() override { return _playingAudioTrack && _playingAudioTrack->IsPlaying(); }
  std::vector<Ref<AudioSystemSource>> GetPlayingAudioSources() override;

 private:
  Routine PlayAll(Callback<std::string> subtitlesCallback);

  bool _replayIfAlreadyPlaying = false;
  std::vector<SequenceTrackData> _audioTrackDelayDataList;
  Ref<AudioTrackSO> _playingAudioTrack;
  RoutineHandle _running;
};

}  // namespace lumo
