#include "framework/ui/audio/item_audio_source.h"

#include "framework/ui/audio/manager_sounds.h"

namespace lumo {

REGISTER_TYPE(ItemAudioSource)

bool ItemAudioSource::IsOn(AUDIO_TYPE type) const {
  return type == AUDIO_TYPE::EFFECT ? ManagerSounds::SoundOnEffects() : ManagerSounds::SoundOnBackgrounds();
}

void ItemAudioSource::PlayEffect(const std::shared_ptr<DataSound>& sound, float timeFade, float timeDelay, float volume,
                                 bool loop) {
  if (!sound->sound) return;
  dataSound = sound;
  bool isExact = timeFade <= -1e-7f;  // a negative time asks for this very volume, at once
  Begin(sound->sound, {.volume = isExact ? volume : sound->volume * volume,
                       .timeFade = timeFade,
                       .timeDelay = timeDelay,
                       .loop = loop});
}

void ItemAudioSource::PlayBackground(const std::shared_ptr<DataSound>& sound, float timeFade, float timeDelay,
                                     float volume) {
  if (!sound->sound) return;
  dataSound = sound;
  SetEndCallBack(nullptr);
  Begin(sound->sound, {.type = AUDIO_TYPE::BACKGROUND,
                       .volume = sound->volume * volume,
                       .timeFade = timeFade,
                       .timeDelay = timeDelay,
                       .loop = true});
}

}  // namespace lumo
