/*
 * Keeps a list of clips that callers extend and shorten. The update does nothing and the lookup
 * answers false for every name, which leaves the sound to the caller.
 */
#include "framework/ui/addressable_audio_manager.h"

namespace lumo {

static std::vector<Ref<AudioClip>> _IgnoreAudioList;

void AddressableAudioManager::UpdateLocalizationData(const DataSoundsLib&, bool) {}
bool AddressableAudioManager::GetDataSound(const std::string&, std::shared_ptr<DataSound>&) { return false; }

void AddressableAudioManager::SetIgnoreAudioList(const std::vector<Ref<AudioClip>>& values) {
  _IgnoreAudioList.insert(_IgnoreAudioList.end(), values.begin(), values.end());
}
void AddressableAudioManager::RemoveFromIgnoreAudioList(const std::vector<Ref<AudioClip>>& values) {
  for (auto& clip : values) {
    // Takes out one entry for each clip given, so a clip listed twice must be removed twice.
    auto found = std::ranges::find(_IgnoreAudioList, clip);
    if (found != _IgnoreAudioList.end()) _IgnoreAudioList.erase(found);
  }
}
void AddressableAudioManager::ClearIgnoreAudioList() { _IgnoreAudioList.clear(); }

}  // namespace lumo
