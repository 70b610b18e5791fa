#include "framework/ui/audio/local_audio_data.h"

namespace lumo {

REGISTER_TYPE(LocalAudioData)
REGISTER_TYPE(AddressableAudioConfig)

void LocalAudioData::Merge(const LocalAudioData& entry) {
  if (!_identifier) _folderPath = entry._folderPath;
  _identifier = entry._identifier;
  auto& more = entry._audioAssetReferenceList;
  _audioAssetReferenceList.insert(_audioAssetReferenceList.end(), more.begin(), more.end());
}

LocalAudioData::Places LocalAudioData::PlacesBy(std::string AudioAssetReference::* name) const {
  Places places;
  for (size_t i = 0; i < _audioAssetReferenceList.size(); ++i) places.try_emplace(_audioAssetReferenceList[i].*name, i);
  return places;
}

AudioAssetReference* LocalAudioData::FindReference(const Ref<AudioClip>& baseLine, Places& places) {
  const std::string& name = baseLine->name;
  if (auto found = places.find(name); found != places.end()) return &_audioAssetReferenceList[found->second];
  if (_folderPath.empty()) return nullptr;
  std::string address = _folderPath + "/" + name;
  Ref<AudioClip> recording = Assets::Find<AudioClip>(address);
  if (!recording || recording == baseLine) return nullptr;  // the plain name is what is found when the folder lacks it
  places[name] = _audioAssetReferenceList.size();
  return &_audioAssetReferenceList.emplace_back(name, name, address);
}

std::vector<std::string> LocalAudioData::StartLoading(const std::vector<Ref<AudioClip>>& baseLines) {
  std::vector<std::string> addresses;
  Places places = PlacesBy(&AudioAssetReference::AssetName);
  for (auto& line : baseLines) {
    AudioAssetReference* reference = FindReference(line, places);
    if (!reference || reference->AudioLoadingStatus != AudioLoadingStatus::Unknown) continue;
    reference->AudioLoadingStatus = AudioLoadingStatus::LoadStarted;
    addresses.push_back(reference->AddressableAudioReference);
  }
  return addresses;
}

void LocalAudioData::AddLoadedAudioClip(const AssetLoad<AudioClip>& load, bool isTemp) {
  if (!load.Succeeded()) return;
  _asyncOperationHandlerList.push_back(load);
  Places places = PlacesBy(&AudioAssetReference::LocalAssetName);
  for (auto& recording : load.Results()) {
    auto place = places.find(recording->name);
    if (place == places.end()) continue;
    AudioAssetReference* reference = &_audioAssetReferenceList[place->second];
    auto before = std::exchange(reference->AudioLoadingStatus, AudioLoadingStatus::LoadFinished);
    if (before == AudioLoadingStatus::LoadFinished) continue;
    if (GetDataSound(reference->AssetName)) continue;
    _runtimeSoundDataList[reference->AssetName] = DataSound::Create(recording, reference->AssetName, 1, isTemp, false);
  }
}

std::shared_ptr<DataSound> LocalAudioData::GetDataSound(const std::string& audioKey) const {
  auto found = _runtimeSoundDataList.find(audioKey);
  return found == _runtimeSoundDataList.end() ? nullptr : found->second;
}

// A load that is still under way finds no line here any more.
void LocalAudioData::UnloadResources() {
  _audioAssetReferenceList.clear();
  _runtimeSoundDataList.clear();
  for (auto& load : _asyncOperationHandlerList) load.Release();
  _asyncOperationHandlerList.clear();
}

std::shared_ptr<LocalAudioData> AddressableAudioConfig::GetAllLocalByIdentifier(
    const Ref<LanguageIdentifier>& languageIdentifier) const {
  auto all = std::make_shared<LocalAudioData>();
  for (auto& entry : _localLanguagesList)
    if (entry && entry->Identifier() == languageIdentifier) all->Merge(*entry);
  if (!all->Identifier()) Log::Error("There is no local Audio date for " + languageIdentifier->name);
  return all;
}

std::shared_ptr<DataSound> AddressableAudioConfig::FindNonLocalizedSound(const std::string& soundName) const {
  for (auto& container : _nonLocalizedSounds)
    if (DataSound* found = container ? container->Find(soundName) : nullptr) return std::make_shared<DataSound>(*found);
  return nullptr;
}

}  // namespace lumo
