#pragma once

#include "framework/ui/audio/data_sound.h"

namespace lumo {

// The sounds of one language as an asset; its clips are held between LoadIn and UnloadLocal.
class LocalVoice : public DataAsset {
  FIELDS(DataAsset, langID, arraySounds)
 public:
  std::string langID;
  std::vector<DataSound> arraySounds;
  void LoadIn();
  void UnloadLocal() { _arrayClips.clear(); }
  DataSound* GetSound(std::string_view soundID);

 private:
  std::vector<Ref<AudioClip>> _arrayClips;
};

}  // namespace lumo
