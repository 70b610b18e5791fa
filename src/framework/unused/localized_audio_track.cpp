/*
 * Gives each localized track the recording of the active language. A track that is loaded
 * registers with the manager, which starts a load routine for it unless the language is English.
 * On a language change the manager releases the registered tracks and starts again. TrackFor then
 * picks the loaded recording, the default or nothing, judging by the state these loads have left.
 */
#include "framework/unused/localized_audio_track.h"

#include "framework/ui/audio/audio_manager.h"

namespace lumo {

REGISTER_TYPE(LocalizedAudioTrackSO)
REGISTER_TYPE(AudioLocalizationManager)

Routine LocalizedAudioTrackData::StartLoadingData() {
  if (!BeginLoad(_addressableLoadStatus)) co_return;
  _audioLoadHandler = Assets::Load<PlayableAudioTrackSO>(_audioTrackReference);
  co_await _audioLoadHandler;
  _runtimeTrack = _audioLoadHandler.Result();
  _addressableLoadStatus = _runtimeTrack ? LoadStatus::Successfull : LoadStatus::Failed;
}

void LocalizedAudioTrackData::ReleaseAsset() {
  // A load under way can't be taken back here. LoadLocalizedAsset releases the entry itself if its
  // language is no longer wanted once the load ends.
  if (_addressableLoadStatus == LoadStatus::Started) return Log::Warning("Loading already started");
  // Nobody could reach it any more to stop it.
  if (_runtimeTrack && AudioManager::IsInitialized()) _runtimeTrack->Stop();
  _audioLoadHandler.Release();
  _audioLoadHandler = {};
  _runtimeTrack = nullptr;
  _addressableLoadStatus = LoadStatus::None;
}

// The pointer leads into the list, so it holds only until the list is resized.
// _loadedAudioTrackData is such a pointer too.
LocalizedAudioTrackData* LocalizedAudioTrackSO::GetLocalizedAudioTrackData(
    const Ref<LanguageIdentifier>& languageIdentifier) {
  auto found =
      std::ranges::find(_localizedTrackDataList, languageIdentifier, &LocalizedAudioTrackData::LanguageIdentifier);
  return found == _localizedTrackDataList.end() ? nullptr : &*found;
}

LocalizedAudioTrackData* LocalizedAudioTrackSO::GetLocalizedAudioTrackData(const std::string& languageName) {
  // Entries that were removed have no language any more and are passed over.
  for (auto& entry : _localizedTrackDataList)
    if (entry.LanguageIdentifier() && entry.LanguageIdentifier()->LanguageName() == languageName) return &entry;
  return nullptr;
}

// Its place in the list stays, for it may be loading.
void LocalizedAudioTrackSO::RemoveLocalizedAudioTrackData(LocalizedAudioTrackData& track) {
  if (_loadedAudioTrackData == &track) ReleaseAsset();
  track.Forget();
}

bool LocalizedAudioTrackSO::IsAudioTrackLoaded(const Ref<LanguageIdentifier>& activeLanguage) const {
  return _loadedAudioTrackData && _loadedAudioTrackData->LanguageIdentifier() == activeLanguage;
}

// The language is taken by value, because the routine goes on after the caller's argument may be
// gone.
Routine LocalizedAudioTrackSO::LoadLocalizedAsset(Ref<LanguageIdentifier> activeLanguage) {
  _playOnlyDefault = false;
  LocalizedAudioTrackData* entry = GetLocalizedAudioTrackData(activeLanguage);
  if (!entry) {
    Log::Warning("Unable to find localized track data for " + activeLanguage->LanguageName() + " language inside " +
                 name + " track");
    co_return;
  }
  co_await entry->StartLoadingData();
  if (entry->LoadStatus() != LoadStatus::Successfull) co_return;
  // The child's language may be another one by now, or the entry removed.
  if (LocalizationManager::ActiveLanguage() == activeLanguage && entry->LanguageIdentifier()) {
    // Only from here on does TrackFor return the recording; until then it sees the track as not
    // loaded.
    _loadedAudioTrackData = entry;
  } else {
    entry->ReleaseAsset();
  }
}

void LocalizedAudioTrackSO::ReleaseAsset() {
  if (_loadedAudioTrackData) _loadedAudioTrackData->ReleaseAsset();
  _loadedAudioTrackData = nullptr;
}

void LocalizedAudioTrackSO::OnLoaded() { AudioLocalizationManager::LoadLocalizationTrack(this); }

void LocalizedAudioTrackSO::OnReleased() {
  AudioLocalizationManager::RemoveLocalizedAudioTrack(this);
  ReleaseAsset();
}

// Chooses in a fixed order: the default alone in English, then the loaded recording, then the
// default as a stand-by. While a recording is still loading, the third case applies, so with
// _useDefaultOnFailure set the default plays meanwhile. May return null, after a warning with the
// reason.
Ref<AudioTrackBaseSO> LocalizedAudioTrackSO::TrackFor(TrackAction action) {
  // The action's number is the index, so the order must follow TrackAction.
  static constexpr const char* kActions[] = {"play", "stop", "check if is playing", "get playing audio sources"};
  std::string language = LocalizationManager::ActiveLanguageName();
  Ref<AudioTrackBaseSO> track;
  std::string reason;
  if (_playOnlyDefault) {
    track = _defaultAudioTrack;
    reason = "Default audio track is not set";
  } else if (_loadedAudioTrackData) {
    track = _loadedAudioTrackData->RuntimeTrack();
    reason = "Runtime audio track is not set for " + language + " Language";
  } else if (_useDefaultOnFailure) {
    track = _defaultAudioTrack;
    reason = " Runtime audio track loading failed for " + language + " Language and Default audio track is not set";
  } else {
    reason = "Runtime audio track loading failed for " + language + " Language";
  }
  if (!track) {
    Log::Warning(std::string("Unable to ") + kActions[static_cast<int>(action)] + " localized track " + name +
                 " because " + reason);
  }
  return track;
}

void AudioLocalizationManager::OnInstanceAwake() {
  _dontDestroyOnLoad = true;
  LocalizationManager::OnLanguageChangeEvent.Add(this, &AudioLocalizationManager::FollowLanguage);
}

void AudioLocalizationManager::LoadLocalizationTrack(LocalizedAudioTrackSO* audioTrackSO) {
  if (!audioTrackSO) return Log::Error("audioTrackSO is null, You Most forgot to assign correct LocalizedAudioTrackSO");
  _LocalTrackList.push_back(audioTrackSO);
  StartCollectingAudioTracks(audioTrackSO);
}

void AudioLocalizationManager::StartCollectingAudioTracks(LocalizedAudioTrackSO* audioTrack) {
  Ref<AudioLocalizationManager> manager = Instance();  // in English too, to hear of the next language
  Ref<LanguageIdentifier> language = LocalizationManager::ActiveLanguage();
  // Set before the early return, so that a track also learns when English has been left.
  audioTrack->SetPlayDefault(LocalizationManager::IsEnglish());
  if (LocalizationManager::IsEnglish() || audioTrack->IsAudioTrackLoaded(language)) return;
  manager->StartRoutine(audioTrack->LoadLocalizedAsset(language));
}

void AudioLocalizationManager::FollowLanguage() {
  // Walks a copy, so that tracks may join or leave the list during the loop.
  for (LocalizedAudioTrackSO* track : std::vector(_LocalTrackList)) {
    track->ReleaseAsset();
    StartCollectingAudioTracks(track);
  }
}

}  // namespace lumo
