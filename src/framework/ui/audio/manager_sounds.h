#pragma once

#include "framework/ui/audio/item_audio_source.h"

namespace lumo {

// Plays effects, voice lines and backgrounds by name. Names begin with "fx_" for effects, "fx_tx_" for voice lines,
// "music_" or "back_" for backgrounds.
class ManagerSounds : public Component {
  FIELDS(Component, arrayItemAudioSources, dataSoundsLib, dataMainSoundsLib)
 public:
  // The voice tells how long it plays and can be stopped; none when nothing plays. A name asked twice within two
  // frames plays once; one that names no sound is an error.
  static Ref<ItemAudioSource> PlayEffect(const std::string& soundName, float timeFade = 0, float timeDelay = 0,
                                         bool loop = false, Callback<> action = {}, float volume = 1);
  static Ref<ItemAudioSource> PlayEffect(const std::shared_ptr<DataSound>& dataSound, float timeFade = 0,
                                         float timeDelay = 0, bool loop = false, Callback<> action = {});
  static Ref<ItemAudioSource> PlayEffect(const Ref<AudioClip>& audioClip, float timeFade = 0, float timeDelay = 0,
                                         bool loop = false, Callback<> action = {});
  static Ref<ItemAudioSource> PlayEffect(const char* soundName);
  // Loops; when it plays already, only its volume changes.
  static Ref<ItemAudioSource> PlayBackground(const std::string& soundName, float timeFade = 0, float timeDelay = 0,
                                             float volume = 1);

  static void StopSound(const std::string& soundName, float timeFade = 0);
  static void StopAllSounds();
  static void ChangeVolume(const std::string& soundName, float volumeTo, float timeFade = 0);
  static Ref<ItemAudioSource> GetPlayingAudioSource(const std::string& soundName);
  static std::shared_ptr<DataSound> GetAudioClip(const std::string& soundName);
  static bool HasLocalizedSound(const std::string& soundName);

  static void AddLib(DataSoundsLib& lib, bool isTemp, bool isLocal);
  static void UnloadTempAudio();  // stops and forgets all but the sounds of the app's own library, `MainSoundsLib`
  static void UnloadLocals() {}   // samples of clips are freed by the engine when nothing plays them
  static Ref<ItemAudioSource> GetFreeAudioSource();

  static bool SoundsOn() { return _soundOn.IsOn(); }
  static bool SoundOnEffects() { return _soundOnEffects.IsOn(); }
  static bool SoundOnBackgrounds() { return _soundOnBackgrounds.IsOn(); }
  static void SetSoundsOn(bool on);
  static void SetSoundOnEffects(bool on);
  static void SetSoundOnBackgrounds(bool on);

  static PerRun<Event<>> CallBackChanged;  // after the master switch was set

  static constexpr int kOrder = -50;
  void OnWake() override;

 private:
  static void UpdateVolume();
  void Append(std::shared_ptr<DataSound> sound);
  bool HasClip(const Ref<AudioClip>& clip) const;

  static Ref<ManagerSounds> _instance;
  static constexpr SoundSwitch _soundOn{"sound_on"}, _soundOnEffects{"sound_effect_on"},
      _soundOnBackgrounds{"sound_background_on"};
  static PerRun<std::map<std::string, int64_t>> _soundPlayData;  // the frame in which a name was last accepted

  std::vector<Ref<ItemAudioSource>> arrayItemAudioSources;
  DataSoundsLib dataSoundsLib;
  Ref<MainSoundsLib> dataMainSoundsLib;
  std::vector<std::shared_ptr<DataSound>> _arrayDataSounds;
  bool _isStopAllSoundCalled = false;
};

}  // namespace lumo
