#pragma once

#include "framework/ui/audio/data_sound.h"
#include "framework/ui/audio/pooled_voice.h"

namespace lumo {

// A voice of the sound manager.
class ItemAudioSource : public PooledVoice {
 public:
  std::shared_ptr<DataSound> dataSound;  // none when idle

  void PlayEffect(const std::shared_ptr<DataSound>& sound, float timeFade, float timeDelay, float volume, bool loop);
  void PlayBackground(const std::shared_ptr<DataSound>& sound, float timeFade, float timeDelay, float volume);

 protected:
  std::string SoundName() const override { return dataSound ? dataSound->soundName : ""; }
  bool IsOn(AUDIO_TYPE type) const override;
  void ForgetSound() override { dataSound = nullptr; }
};

}  // namespace lumo
