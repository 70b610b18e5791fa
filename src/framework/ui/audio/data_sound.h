#pragma once

#include "engine/engine.h"

namespace lumo {

// One sound under the name it is played by.
class DataSound {
 public:
  std::string soundName;
  Ref<AudioClip> sound;
  float volume = 1;
  bool _isTemp = false;   // goes with the game that brought it
  bool _isLocal = false;  // its samples are loaded only while it plays
  RECORD(soundName, sound, volume, _isTemp, _isLocal)

  static std::shared_ptr<DataSound> Create(const std::string& soundName, float volume, bool isTemp, bool isLocal);
  static std::shared_ptr<DataSound> Create(const Ref<AudioClip>& audioClip, float volume, bool isTemp, bool isLocal);
  // A recording of another language under the base name.
  static std::shared_ptr<DataSound> Create(const Ref<AudioClip>& audioClip, const std::string& soundNameAlias,
                                           float volume, bool isTemp, bool isLocal);

  bool IsTemp() const { return _isTemp; }
  void SetIsTemp(bool isTemp) { _isTemp = isTemp; }
  bool IsLocal() const { return _isLocal; }

  void Init();
  void Unload() { sound = nullptr; }
};

DataSound* FindByName(std::vector<DataSound>& sounds, std::string_view name);  // none if there is none

class AudioClipPack : public DataAsset {
  FIELDS(DataAsset, arrayAudioClips)
 public:
  std::vector<Ref<AudioClip>> arrayAudioClips;
};

class DataSoundContainer : public DataAsset {
  FIELDS(DataAsset, _dataSoundsList)
 public:
  std::vector<DataSound> _dataSoundsList;
  DataSound* Find(std::string_view name);
};

// Sounds that an asset or a scene hands to the sound manager.
struct DataSoundsLib {
  std::vector<std::string> arrayClipsFromRes;  // names of the app's built-in clips
  std::vector<Ref<AudioClip>> arraySimpleClips;
  std::vector<Ref<AudioClipPack>> arrayAudioClipsPack;
  std::vector<DataSound> arrayDataSounds;
  RECORD(arrayClipsFromRes, arraySimpleClips, arrayAudioClipsPack, arrayDataSounds)

  // The clips that are voice lines: their names begin with "fx_tx".
  std::vector<Ref<AudioClip>> GetAllAudioName() const;
  static std::vector<Ref<AudioClip>> SampleClipNames(const std::vector<Ref<AudioClip>>& audioClips,
                                                     std::string_view startWith);
};

class MainSoundsLib : public DataAsset {
  FIELDS(DataAsset, dataSoundsLib)
 public:
  DataSoundsLib dataSoundsLib;
};

}  // namespace lumo
