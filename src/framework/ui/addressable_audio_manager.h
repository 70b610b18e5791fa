#pragma once

#include "framework/ui/data_sound.h"

namespace lumo {

// Voice lines in the active language. A true answer means that the name is handled here, even when it has no sound.
class AddressableAudioManager {
 public:
  static void UpdateLocalizationData(const DataSoundsLib& lib, bool isTemp);
  static bool GetDataSound(const std::string& soundName, std::shared_ptr<DataSound>& dataSound);

  // Lines that are spoken in their base recording in every language. A clip may be listed more than once.
  static void SetIgnoreAudioList(const std::vector<Ref<AudioClip>>& values);
  static void RemoveFromIgnoreAudioList(const std::vector<Ref<AudioClip>>& values);
  static void ClearIgnoreAudioList();
};

}  // namespace lumo
