#include "framework/ui/addressable_audio_manager.h"

namespace lumo {

void AddressableAudioManager::UpdateLocalizationData(const DataSoundsLib&, bool) {}
bool AddressableAudioManager::GetDataSound(const std::string&, std::shared_ptr<DataSound>&) { return false; }
void AddressableAudioManager::SetIgnoreAudioList(const std::vector<Ref<AudioClip>>&) {}
void AddressableAudioManager::RemoveFromIgnoreAudioList(const std::vector<Ref<AudioClip>>&) {}

}  // namespace lumo
