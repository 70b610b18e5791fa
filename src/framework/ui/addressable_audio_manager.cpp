#include "framework/ui/addressable_audio_manager.h"

namespace lumo {

void AddressableAudioManager::UpdateLocalizationData(const DataSoundsLib&, bool) {}
bool AddressableAudioManager::GetDataSound(const std::string&, std::shared_ptr<DataSound>&) { return false; }

}  // namespace lumo
