#pragma once

#include "framework/ui/audio/audio_track.h"

namespace lumo {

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
  void StopSequence() { _running.Stop(); }  // what sounds is heard out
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
