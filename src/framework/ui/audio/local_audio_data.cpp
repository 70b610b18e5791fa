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

AudioAssetReference* LocalAudioData::FindReference(const Ref<AudioClip>& baseLine) {
  const std::string& name = baseLine->name;
  auto found = std::ranges::find(_audioAssetReferenceList, name, &AudioAssetReference::AssetName);
  if (found != _audioAssetReferenceList.end()) return &*found;
  if (_folderPath.empty()) return nullptr;
  std::string address = _folderPath + "/" + name;
  Ref<AudioClip> recording = Assets::Find<AudioClip>(address);
  if (!recording || recording == baseLine) return nullptr;  // the plain name is what is found when the folder lacks it
  return &_audioAssetReferenceList.emplace_back(name, name, address);
}

std::vector<std::string> LocalAudioData::StartLoading(const std::vector<Ref<AudioClip>>& baseLines) {
  std::vector<std::string> addresses;
  for (auto& line : baseLines) {
    AudioAssetReference* reference = FindReference(line);
    if (!reference || reference->AudioLoadingStatus != AudioLoadingStatus::Unknown) continue;
    reference->AudioLoadingStatus = AudioLoadingStatus::LoadStarted;
    addresses.push_back(reference->AddressableAudioReference);
  }
  return addresses;
}

void LocalAudioData::AddLoadedAudioClip(const AssetLoad<AudioClip>& load, bool isTemp) {
  if (!load.Succeeded()) return;
  _asyncOperationHandlerList.push_back(load);
  for (auto& recording : load.Results()) {
    auto reference = std::ranges::find(_audioAssetReferenceList, recording->name, &AudioAssetReference::LocalAssetName);
    if (reference == _audioAssetReferenceList.end()) continue;
    auto before = std::exchange(reference->AudioLoadingStatus, AudioLoadingStatus::LoadFinished);
    if (before == AudioLoadingStatus::LoadFinished) continue;
    if (GetDataSound(reference->AssetName)) continue;
    _runtimeSoundDataList.push_back(DataSound::Create(recording, reference->AssetName, 1, isTemp, false));
  }
}

std::shared_ptr<DataSound> LocalAudioData::GetDataSound(const std::string& audioKey) const {
  for (auto& sound : _runtimeSoundDataList)
    if (sound->soundName == audioKey) return sound;
  return nullptr;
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
