#include "framework/ui/audio/manager_sounds.h"

#include "framework/ui/audio/addressable_audio_manager.h"
#include "framework/ui/audio/music.h"
#include "framework/ui/audio/speech.h"

namespace lumo {

REGISTER_TYPE(ManagerSounds)

PerRun<Event<>> ManagerSounds::CallBackChanged;
Ref<ManagerSounds> ManagerSounds::_instance;
PerRun<std::map<std::string, int64_t>> ManagerSounds::_soundPlayData;

static const char* const kNoManager =
    "Instance Of Manager Sound not exit in current scene, Make sure to instantiate Manager Sound Before Calling this "
    "method";

static Ref<ItemAudioSource> Missing(const std::string& soundName) {
  Log::Error("there is no sound \"" + soundName + "\"");
  return nullptr;
}

void ManagerSounds::OnWake() {
  if (!_instance) {
    _instance = this;
    object->OutliveScene();
    if (dataMainSoundsLib) AddLib(dataMainSoundsLib->dataSoundsLib, false, false);
    return AddLib(dataSoundsLib, false, false);
  }
  if (_instance == this) return;
  // A game scene's own sounds belong to the running manager until the game is removed.
  AddLib(dataSoundsLib, true, false);
  Destroy(Ref<SceneObject>(object));
}

bool ManagerSounds::HasClip(const Ref<AudioClip>& clip) const {
  return std::ranges::any_of(_arrayDataSounds, [&](auto& sound) { return sound->sound == clip; });
}

void ManagerSounds::Append(std::shared_ptr<DataSound> sound) { _arrayDataSounds.push_back(std::move(sound)); }

void ManagerSounds::AddLib(DataSoundsLib& lib, bool isTemp, bool isLocal) {
  if (!_instance) return;
  ManagerSounds& manager = *_instance;
  AddressableAudioManager::UpdateLocalizationData(lib, isTemp);
  for (DataSound& sound : lib.arrayDataSounds) {
    sound.Init();
    sound.SetIsTemp(isTemp);
    if (!manager.HasClip(sound.sound)) manager.Append(std::make_shared<DataSound>(sound));
  }
  auto addClip = [&](const Ref<AudioClip>& clip) {
    if (clip && !manager.HasClip(clip)) manager.Append(DataSound::Create(clip, 1, isTemp, isLocal));
  };
  for (auto& clip : lib.arraySimpleClips) addClip(clip);
  for (auto& pack : lib.arrayAudioClipsPack)
    if (pack) std::ranges::for_each(pack->arrayAudioClips, addClip);
  for (auto& name : lib.arrayClipsFromRes) {
    bool isKnown = std::ranges::any_of(manager._arrayDataSounds, [&](auto& sound) { return sound->soundName == name; });
    if (!name.empty() && !isKnown) manager.Append(DataSound::Create(name, 1, isTemp, isLocal));
  }
}

std::shared_ptr<DataSound> ManagerSounds::GetAudioClip(const std::string& soundName) {
  if (!_instance) {
    Log::Error("Instance Of ManagerSound Is null, Add Manager Sound To Scene");
    return nullptr;
  }
  for (auto& sound : _instance->_arrayDataSounds)
    if (sound->sound && sound->soundName == soundName) return sound;
  // Any other sound of the content joins when it is first asked for, and goes with the game that is on.
  if (!Assets::Find<AudioClip>(soundName)) return nullptr;
  _instance->Append(DataSound::Create(soundName, 1, true, false));
  return _instance->_arrayDataSounds.back();
}

bool ManagerSounds::HasLocalizedSound(const std::string& soundName) {
  if (!_instance) {
    Log::Error(kNoManager);
    return false;
  }
  std::shared_ptr<DataSound> sound;
  return AddressableAudioManager::GetDataSound(soundName, sound) && sound && sound->sound;
}

Ref<ItemAudioSource> ManagerSounds::GetFreeAudioSource() {
  return _instance ? FreeVoice(_instance->arrayItemAudioSources, _instance->transform) : nullptr;
}

Ref<ItemAudioSource> ManagerSounds::PlayEffect(const std::string& soundName, float timeFade, float timeDelay, bool loop,
                                               Callback<> action, float volume) {
  if (soundName.empty()) {
    Log::Error("Sound Name is Empty");
    return nullptr;
  }
  int64_t frame = Time::Frame();
  auto [last, isNew] = _soundPlayData.try_emplace(soundName, frame);
  if (!isNew && frame - last->second < 2 && _instance) {
    if (!_instance->_isStopAllSoundCalled) {
      Log::Info("Sound " + soundName + " is already playing");
      return nullptr;
    }
    Log::Info("StopAllSound was called before playing sound: " + soundName +
              " twice, that was already playing, it will still play, but make sure it not interfere with other sounds");
  } else if (!isNew) {
    if (_instance) _instance->_isStopAllSoundCalled = false;
    last->second = frame;
  }
  if (!_instance) {
    Log::Error(kNoManager);
    return nullptr;
  }
  std::shared_ptr<DataSound> sound;
  if (!AddressableAudioManager::GetDataSound(soundName, sound)) sound = GetAudioClip(soundName);
  if (!sound) return Missing(soundName);
  if (!action)  // what is being said isn't said again
    for (auto& voice : _instance->arrayItemAudioSources)
      if (voice->Plays(soundName) && Speech::Says(*voice)) return voice;
  Ref<ItemAudioSource> voice = GetFreeAudioSource();
  voice->SetEndCallBack(std::move(action));
  voice->PlayEffect(sound, timeFade, timeDelay, volume, loop);
  return voice;
}

Ref<ItemAudioSource> ManagerSounds::PlayEffect(const char* soundName) { return PlayEffect(std::string(soundName)); }

Ref<ItemAudioSource> ManagerSounds::PlayEffect(const std::shared_ptr<DataSound>& dataSound, float timeFade,
                                               float timeDelay, bool loop, Callback<> action) {
  if (!_instance) return nullptr;
  if (!dataSound) {
    Log::Info("No data sound");
    return nullptr;
  }
  Ref<ItemAudioSource> voice = GetFreeAudioSource();
  voice->SetEndCallBack(std::move(action));
  voice->PlayEffect(dataSound, timeFade, timeDelay, 1, loop);
  return voice;
}

Ref<ItemAudioSource> ManagerSounds::PlayEffect(const Ref<AudioClip>& audioClip, float timeFade, float timeDelay,
                                               bool loop, Callback<> action) {
  if (!audioClip) return nullptr;
  return PlayEffect(DataSound::Create(audioClip, 1, true, true), timeFade, timeDelay, loop, std::move(action));
}

Ref<ItemAudioSource> ManagerSounds::PlayBackground(const std::string& soundName, float timeFade, float timeDelay,
                                                   float volume) {
  if (!_instance) return nullptr;
  std::shared_ptr<DataSound> sound = GetAudioClip(soundName);
  if (!sound) return Missing(soundName);
  if (Music::IsTune(*sound->sound)) Music::Begin(soundName, volume);
  if (Ref<ItemAudioSource> playing = GetPlayingAudioSource(soundName)) {
    playing->ChangeVolume(volume, timeFade);
    return playing;
  }
  Ref<ItemAudioSource> voice = GetFreeAudioSource();
  voice->PlayBackground(sound, timeFade, timeDelay, volume);
  return voice;
}

void ManagerSounds::StopSound(const std::string& soundName, float timeFade) {
  if (!_instance) return;
  for (auto& voice : _instance->arrayItemAudioSources)
    if (voice->Plays(soundName)) voice->StopSound(timeFade);
  Music::End(soundName);
}

void ManagerSounds::StopAllSounds() {
  if (!_instance) return;
  _instance->_isStopAllSoundCalled = true;
  Music::Forget();
  for (auto& voice : _instance->arrayItemAudioSources) voice->StopSound();
}

void ManagerSounds::ChangeVolume(const std::string& soundName, float volumeTo, float timeFade) {
  if (!_instance) return;
  for (auto& voice : _instance->arrayItemAudioSources)
    if (voice->Plays(soundName)) voice->ChangeVolume(volumeTo, timeFade);
}

Ref<ItemAudioSource> ManagerSounds::GetPlayingAudioSource(const std::string& soundName) {
  return _instance ? PlayingVoice(_instance->arrayItemAudioSources, soundName) : nullptr;
}

void ManagerSounds::UnloadTempAudio() {
  if (!_instance) return;
  Music::Forget();
  auto& library = _instance->_arrayDataSounds;
  std::erase_if(library, [](auto& sound) { return sound->IsTemp(); });
  // By name: a line in another language is not the library's own record.
  for (auto& voice : _instance->arrayItemAudioSources)
    if (std::ranges::none_of(library, [&](auto& kept) { return voice->Plays(kept->soundName); })) voice->StopSound();
}

void ManagerSounds::UpdateVolume() {
  if (!_instance) return;
  for (auto& voice : _instance->arrayItemAudioSources) voice->UpdateVolume();
}

void ManagerSounds::SetSoundOnEffects(bool on) {
  _soundOnEffects.Set(on);
  UpdateVolume();
}

void ManagerSounds::SetSoundOnBackgrounds(bool on) {
  _soundOnBackgrounds.Set(on);
  UpdateVolume();
}

void ManagerSounds::SetSoundsOn(bool on) {
  _soundOn.Set(on);
  SetSoundOnEffects(on);
  SetSoundOnBackgrounds(on);
  CallBackChanged.Raise();
}

}  // namespace lumo
