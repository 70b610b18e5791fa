#pragma once

#include "framework/core/load_status.h"
#include "framework/core/localization_manager.h"
#include "framework/unused/audio_tracks.h"

namespace lumo {

// The track of one language, loaded while that language is spoken.
class LocalizedAudioTrackData {
 public:
  RECORD(_languageIdentifier, _audioTrackReference)
  const Ref<lumo::LanguageIdentifier>& LanguageIdentifier() const { return _languageIdentifier; }
  lumo::LoadStatus LoadStatus() const { return _addressableLoadStatus; }
  const Ref<PlayableAudioTrackSO>& RuntimeTrack() const { return _runtimeTrack; }

  Routine StartLoadingData();
  void ReleaseAsset();
  void Forget() { _languageIdentifier = nullptr; }

 private:
  Ref<lumo::LanguageIdentifier> _languageIdentifier;
  std::string _audioTrackReference;  // name of the track
  lumo::LoadStatus _addressableLoadStatus = lumo::LoadStatus::None;
  AssetLoad<PlayableAudioTrackSO> _audioLoadHandler;
  Ref<PlayableAudioTrackSO> _runtimeTrack;
};

// Plays another track in each language, and its default in English. Games can't tell it from any other.
class LocalizedAudioTrackSO : public ForwardingAudioTrack<AudioTrackBaseSO> {
  FIELDS(AudioTrackBaseSO, _defaultAudioTrack, _useDefaultOnFailure, _localizedTrackDataList)
  void SetPlayDefault(bool value) { _playOnlyDefault = value; }  // until the next language
  void SetDefaultAudioTrack(const Ref<PlayableAudioTrackSO>& audioTrack) { _defaultAudioTrack = audioTrack; }
  // None without an entry of that language.
  LocalizedAudioTrackData* GetLocalizedAudioTrackData(const Ref<LanguageIdentifier>& languageIdentifier);
  LocalizedAudioTrackData* GetLocalizedAudioTrackData(const std::string& languageName);
  void RemoveLocalizedAudioTrackData(LocalizedAudioTrackData& track);
  bool IsAudioTrackLoaded(const Ref<LanguageIdentifier>& activeLanguage) const;
  Routine LoadLocalizedAsset(Ref<LanguageIdentifier> activeLanguage);
  void ReleaseAsset();

  void OnLoaded() override;
  void OnReleased() override;

 protected:
  Ref<AudioTrackBaseSO> TrackFor(TrackAction action) override;

 private:
  Ref<PlayableAudioTrackSO> _defaultAudioTrack;
  bool _playOnlyDefault = false;     // in English
  bool _useDefaultOnFailure = true;  // while the right one is loading, too
  std::vector<LocalizedAudioTrackData> _localizedTrackDataList;
  LocalizedAudioTrackData* _loadedAudioTrackData = nullptr;
};

// Reloads the localised tracks when the language changes. Exists from the first of them on.
class AudioLocalizationManager : public GenericSingletonClass<AudioLocalizationManager> {
 public:
  static void LoadLocalizationTrack(LocalizedAudioTrackSO* audioTrackSO);
  static void RemoveLocalizedAudioTrack(LocalizedAudioTrackSO* localizedAudioTrack) {
    std::erase(_LocalTrackList, localizedAudioTrack);
  }
  static void StartCollectingAudioTracks(LocalizedAudioTrackSO* audioTrack);

  void OnInstanceAwake() override;

 private:
  void FollowLanguage();

  // Not references: the list keeps no track from being released, and each takes itself off it then.
  static inline PerRun<std::vector<LocalizedAudioTrackSO*>> _LocalTrackList;
};

}  // namespace lumo
