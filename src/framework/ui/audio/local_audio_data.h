#pragma once

#include <unordered_map>

#include "framework/core/localization_manager.h"
#include "framework/ui/audio/data_sound.h"

namespace lumo {

enum class AudioLoadingStatus { Unknown = 0, LoadStarted = 1, LoadFinished = 2 };

// Where one voice line lies in one language.
struct AudioAssetReference {
  std::string AssetName;       // of the base line
  std::string LocalAssetName;  // of the recording
  std::string AddressableAudioReference;
  lumo::AudioLoadingStatus AudioLoadingStatus = lumo::AudioLoadingStatus::Unknown;
  RECORD(AssetName, LocalAssetName, AddressableAudioReference)
};

// The voice lines of a language. What isn't listed one by one lies in the folder, under the base line's name. What was
// never recorded stays silent.
class LocalAudioData : public DataAsset {
  FIELDS(DataAsset, _identifier, _folderPath, _audioAssetReferenceList)
  const Ref<LanguageIdentifier>& Identifier() const { return _identifier; }
  void SetAudioReferenceList(std::vector<AudioAssetReference> references) {
    _audioAssetReferenceList = std::move(references);
  }

  // Adds the lines of a further entry of the same language; of two for one line, the first counts.
  void Merge(const LocalAudioData& entry);

  // The addresses of those lines that were not asked for before.
  std::vector<std::string> StartLoading(const std::vector<Ref<AudioClip>>& baseLines);
  void AddLoadedAudioClip(const AssetLoad<AudioClip>& load, bool isTemp);
  std::shared_ptr<DataSound> GetDataSound(const std::string& audioKey) const;
  void UnloadResources();

 private:
  using Places = std::unordered_map<std::string, size_t>;  // in the list of references, which holds thousands
  Places PlacesBy(std::string AudioAssetReference::* name) const;
  AudioAssetReference* FindReference(const Ref<AudioClip>& baseLine, Places& places);

  Ref<LanguageIdentifier> _identifier;
  std::string _folderPath;
  std::vector<AudioAssetReference> _audioAssetReferenceList;
  std::unordered_map<std::string, std::shared_ptr<DataSound>> _runtimeSoundDataList;  // by the base line's name
  std::vector<AssetLoad<AudioClip>> _asyncOperationHandlerList;
};

class AddressableAudioConfig : public ScriptableConfig<AddressableAudioConfig> {
  FIELDS(DataAsset, _localLanguagesList, _preloadAssetsList, _nonLocalizedSounds)
  const std::vector<Ref<AudioClip>>& AssetsToPreload() const { return _preloadAssetsList; }
  // From the next choice of a language on.
  void SetAudioDataList(std::vector<Ref<LocalAudioData>> languages) { _localLanguagesList = std::move(languages); }

  // All that is known of a language, in a record of its own.
  std::shared_ptr<LocalAudioData> GetAllLocalByIdentifier(const Ref<LanguageIdentifier>& languageIdentifier) const;
  std::shared_ptr<DataSound> FindNonLocalizedSound(const std::string& soundName) const;

 private:
  std::vector<Ref<LocalAudioData>> _localLanguagesList;
  std::vector<Ref<AudioClip>> _preloadAssetsList;            // base lines, wanted as soon as a language is chosen
  std::vector<Ref<DataSoundContainer>> _nonLocalizedSounds;  // in place of lines that a language lacks
};

}  // namespace lumo
