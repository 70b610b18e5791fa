#pragma once

#include "framework/core/singleton.h"

namespace lumo {

enum class AUDIO_ACTION_TYPE { NONE = 0, PLAYING = 1, FADE_OUT = 2, FADE_IN = 3, OFF = 4 };
enum class SOURCE_STATE { PASSIVE = 0, ACTIVE = 1, IN_PROCESS = 2 };
enum class AUDIO_TYPE { EFFECT = 0, BACKGROUND = 1 };

// One voice of a sound service, used again and again. Fades and the ends of one-shots run in real time.
class PooledVoice : public Component {
 public:
  Ref<Voice> source;
  AUDIO_ACTION_TYPE actionType = AUDIO_ACTION_TYPE::NONE;
  SOURCE_STATE state = SOURCE_STATE::PASSIVE;
  AUDIO_TYPE audioType = AUDIO_TYPE::EFFECT;
  float playTime = 0;  // seconds left until a one-shot effect is stopped

  // Stops at once without a word, or fades out and then calls back.
  void StopSound(float timeFade = 0);
  void ChangeVolume(float volumeTo, float timeFade = 0);
  void SetEndCallBack(Callback<> action) { _audioEndCallBack = std::move(action); }
  void UpdateVolume();
  float SecondsLeft() const;  // until a one-shot effect or a spoken line is over, what it waits for included
  bool Plays(std::string_view soundName) const { return state != SOURCE_STATE::PASSIVE && SoundName() == soundName; }

  void OnUpdate() override;

 protected:
  virtual std::string SoundName() const = 0;  // of what it plays
  virtual bool IsOn(AUDIO_TYPE type) const = 0;
  virtual void ForgetSound() = 0;

  struct Options {
    AUDIO_TYPE type = AUDIO_TYPE::EFFECT;
    float volume = 1, timeFade = 0, timeDelay = 0;
    bool loop = false;
  };
  void Begin(const Ref<AudioClip>& clip, const Options& options);

 private:
  void EndByItself();
  void Ramp(float to, float seconds, AUDIO_ACTION_TYPE type);

  Callback<> _audioEndCallBack;
  float _volume = 1, _volumeFrom = 0, _volumeTo = 0, _timeValue = 0, _timeTotal = 0;
};

// No playing sound is ever cut to make room: when all are busy, there is one more.
template <class V>
Ref<V> FreeVoice(std::vector<Ref<V>>& voices, Transform* parent) {
  for (auto& voice : voices)
    if (voice->state == SOURCE_STATE::PASSIVE) return voice;
  return voices.emplace_back(SceneObject::Create(SimpleTypeName<V>(), parent)->template Add<V>());
}

template <class V>
Ref<V> PlayingVoice(const std::vector<Ref<V>>& voices, std::string_view soundName) {
  for (auto& voice : voices)
    if (voice->Plays(soundName)) return voice;
  return nullptr;
}

// A switch of the grown-ups, kept in the preferences. What is off plays on in silence.
struct SoundSwitch {
  const char* key;
  bool IsOn() const { return Preferences::GetInt(key, 1) == 1; }
  void Set(bool on) const { Preferences::SetInt(key, on ? 1 : 0); }
};

}  // namespace lumo
