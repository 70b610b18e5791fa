#pragma once

#include "framework/ui/audio/local_audio_data.h"

namespace lumo {

// Speaks the active language: keeps the recordings of all voice lines ("fx_tx...") that the running libraries hold.
// English is the base library itself.
class AddressableAudioManager : public Component {
 public:
  static Ref<AddressableAudioManager> Instance();
  static void Initialize();

  // True when the name is handled here, even when it has no sound; false sends the caller to the base library.
  static bool GetDataSound(const std::string& soundName, std::shared_ptr<DataSound>& dataSound);
  static void UpdateLocalizationData(const DataSoundsLib& dataSoundsLib, bool isTemp);
  static void LoadLanguageAudioData(Ref<LanguageIdentifier> languageIdentifier);

  // Lines that are spoken in their base recording in every language. A clip may be listed more than once.
  static void SetIgnoreAudioList(const std::vector<Ref<AudioClip>>& values);
  static void RemoveFromIgnoreAudioList(const std::vector<Ref<AudioClip>>& values);
  static void ClearIgnoreAudioList() { _IgnoreAudioList.clear(); }

  static inline PerRun<Event<>> OnAudioAddressableAssetLoadEndEvent;  // after each load, a failed one too

  void OnWake() override;

 private:
  enum class LoadState { NONE = 0, STARTED = 1, FINISHED = 2 };

  static void LoadAudioClips(const std::vector<Ref<AudioClip>>& audioClipsToLocalize, bool isTemp);
  static Routine Load(std::shared_ptr<LocalAudioData> localAudio, std::vector<std::string> addresses, bool isTemp);

  static inline Ref<AddressableAudioManager> _Instance;
  static inline PerRun<LoadState> _LoadState = LoadState::NONE;
  static inline Ref<LanguageIdentifier> _ActiveLanguage;
  static inline PerRun<std::shared_ptr<LocalAudioData>> _ActiveLocalLanguage;  // none in English
  // Base lines to speak in the active language, and those not to.
  static inline PerRun<std::vector<Ref<AudioClip>>> _RuntimeAudioFilesList, _IgnoreAudioList;
};

}  // namespace lumo
