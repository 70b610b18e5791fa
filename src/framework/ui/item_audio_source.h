#pragma once

#include "framework/ui/data_sound.h"

namespace lumo {

enum class AUDIO_ACTION_TYPE { NONE = 0, PLAYING = 1, FADE_OUT = 2, FADE_IN = 3, OFF = 4 };
enum class SOURCE_STATE { PASSIVE = 0, ACTIVE = 1, IN_PROCESS = 2 };
enum class AUDIO_TYPE { EFFECT = 0, BACKGROUND = 1 };

// One pooled voice of the sound manager. Fades and the ends of one-shots run in real time.
class ItemAudioSource : public Component {
 public:
  Ref<Voice> source;
  std::shared_ptr<DataSound> dataSound;  // none when idle
  AUDIO_ACTION_TYPE actionType = AUDIO_ACTION_TYPE::NONE;
  SOURCE_STATE state = SOURCE_STATE::PASSIVE;
  AUDIO_TYPE audioType = AUDIO_TYPE::EFFECT;
  float playTime = 0;  // seconds left until a one-shot effect is stopped

  // Stops at once without a word, or fades out and then calls back.
  void StopSound(float timeFade = 0);
  void ChangeVolume(float volumeTo, float timeFade = 0);
  void SetEndCallBack(Callback<> action) { _audioEndCallBack = std::move(action); }
  void UpdateVolume();

  void PlayEffect(const std::shared_ptr<DataSound>& sound, float timeFade, float timeDelay, float volume, bool loop);
  void PlayBackground(const std::shared_ptr<DataSound>& sound, float timeFade, float timeDelay, float volume);
  void OnUpdate() override;

 private:
  bool Prepare(const std::shared_ptr<DataSound>& sound, AUDIO_TYPE type);
  void PlaySound(bool loop, float delay);
  void EndByItself();
  void Ramp(float to, float seconds, AUDIO_ACTION_TYPE type);

  Callback<> _audioEndCallBack;
  float _volume = 1, _volumeFrom = 0, _volumeTo = 0, _timeValue = 0, _timeTotal = 0;
};

}  // namespace lumo
