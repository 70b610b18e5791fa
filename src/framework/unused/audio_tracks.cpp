/*
 * Chooses which track a collection or a skipping track hands a request on to, and runs sequences
 * as a routine on the audio manager. The choosers return null when nothing should happen, and the
 * forwarding base then does nothing. Only Play changes their state; the other requests go by what
 * is there.
 */
#include "framework/unused/audio_tracks.h"

#include "framework/ui/audio/audio_manager.h"
#include "framework/ui/utils.h"

namespace lumo {

REGISTER_TYPE(AudioTrackCollectionSO)
REGISTER_TYPE(AudioTrackSkipSO)
REGISTER_TYPE(AudioTrackSequenceSO)

static void WarnOfCycle(TrackAction action) {
  // Indexed by the value of TrackAction, so the texts must keep the order of that enum.
  static constexpr const char* kActions[] = {"play the same audio track", "stop the same audio track",
                                             "check if the same audio track is playing",
                                             "get playing audio sources from the same audio track"};
  Log::Warning(std::string("You are trying to ") + kActions[static_cast<int>(action)] +
               ". This will cause an infinite cycle.");
}

Ref<AudioTrackBaseSO> AudioTrackCollectionSO::TrackFor(TrackAction action) {
  if (AudioTracksList.empty()) return nullptr;
  if (std::ranges::any_of(AudioTracksList, [this](auto& track) { return track == this; })) {
    WarnOfCycle(action);
    return nullptr;
  }
  // Stop and the queries must reach the track that was started, so only Play chooses anew. Before
  // the first Play there is none.
  if (action == TrackAction::Play)
    _currentSelectedTrack = IsRandom ? Utils::GetRandomElement(AudioTracksList) : AudioTracksList[0];
  return _currentSelectedTrack;
}

Ref<AudioTrackBaseSO> AudioTrackSkipSO::TrackFor(TrackAction action) {
  if (AudioTrack == this) {
    WarnOfCycle(action);
    return nullptr;
  }
  if (action != TrackAction::Play) return AudioTrack;
  ++_index;
  // The index starts at -1 and is 0 at the first call. With SkipValue 3, calls 1, 4 and 7 play;
  // with 0 only the first does, and the separate case avoids a division by zero.
  bool isDue = SkipValue == 0 ? _index == 0 : _index % SkipValue == 0;
  return isDue ? AudioTrack : nullptr;
}

void SequenceTrackData::SetAudioTrack(const Ref<AudioTrackSO>& track) {
  if (!IsPlaceHolder) return Log::Error("Cannot Modify AudiTrack, This SequenceTrackData is not a placeholder!");
  AudioTrack = track;
}

void AudioTrackSequenceSO::MargeSequence(const std::vector<Ref<AudioTrackSO>>& additionalTracksList) {
  auto next = additionalTracksList.begin();
  // Spare tracks are ignored, and placeholders left over keep what they had.
  for (auto& entry : _audioTrackDelayDataList)
    if (entry.IsPlaceHolder && next != additionalTracksList.end()) entry.SetAudioTrack(*next++);
}

Ref<AudioSystemSource> AudioTrackSequenceSO::Play(Callback<std::string> subtitlesCallback) {
  if (_running.IsRunning() && !_replayIfAlreadyPlaying) return nullptr;
  _running.Stop();
  _running = AudioManager::Instance()->StartRoutine(PlayAll(std::move(subtitlesCallback)));
  return nullptr;
}

Routine AudioTrackSequenceSO::PlayAll(Callback<std::string> subtitlesCallback) {
  for (size_t i = 0; i < _audioTrackDelayDataList.size(); ++i) {
    // A copy, because the list may be changed during the wait below. The loop checks the size anew
    // each round, so clearing the list ends it.
    SequenceTrackData entry = _audioTrackDelayDataList[i];
    if (!entry.AudioTrack) continue;
    entry.AudioTrack->Play();
    _playingAudioTrack = entry.AudioTrack;
    subtitlesCallback(entry.AudioTrack->Subtitle());
    co_await Seconds(entry.AudioTrack->Length() + entry.AdditionalDelay);
  }
}

void AudioTrackSequenceSO::Stop() {
  // The routine goes first, so that it can't start another track after these are stopped.
  StopSequence();
  for (auto& entry : _audioTrackDelayDataList)
    if (entry.AudioTrack) entry.AudioTrack->Stop();
}

std::vector<Ref<AudioSystemSource>> AudioTrackSequenceSO::GetPlayingAudioSources() {
  return _playingAudioTrack ? _playingAudioTrack->GetPlayingAudioSources() : std::vector<Ref<AudioSystemSource>>();
}

}  // namespace lumo
