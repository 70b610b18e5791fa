#include "framework/ui/audio/pooled_voice.h"

#include "framework/ui/audio/speech.h"

namespace lumo {

void PooledVoice::UpdateVolume() {
  if (source) source->SetVolume(IsOn(audioType) ? _volume : 0);
}

void PooledVoice::Begin(const Ref<AudioClip>& clip, const Options& options) {
  SetActive(true);
  audioType = options.type;
  actionType = AUDIO_ACTION_TYPE::NONE;
  state = SOURCE_STATE::IN_PROCESS;
  _volume = 0;
  ChangeVolume(options.volume, std::max(options.timeFade, 0.0f));
  state = SOURCE_STATE::ACTIVE;
  source = Audio::Play(clip, {.volume = 0, .loop = options.loop, .delay = options.timeDelay});
  UpdateVolume();
  const bool isSaid = Speech::IsLine(*clip) && !options.loop && IsOn(options.type);
  if (isSaid) Speech::Ask(this, options.timeDelay);
  playTime = (isSaid ? Speech::SecondsLeft(*this) : clip->length + options.timeDelay) + 0.5f;
}

float PooledVoice::SecondsLeft() const { return state == SOURCE_STATE::PASSIVE ? 0 : std::max(playTime - 0.5f, 0.0f); }

void PooledVoice::Ramp(float to, float seconds, AUDIO_ACTION_TYPE type) {
  _volumeFrom = _volume;
  _volumeTo = to;
  _timeValue = _timeTotal = seconds;
  actionType = type;
}

void PooledVoice::ChangeVolume(float volumeTo, float timeFade) {
  if (state == SOURCE_STATE::PASSIVE) return;
  if (timeFade != 0) return Ramp(volumeTo, timeFade, AUDIO_ACTION_TYPE::FADE_IN);
  _volume = volumeTo;
  actionType = AUDIO_ACTION_TYPE::NONE;
  UpdateVolume();
}

void PooledVoice::StopSound(float timeFade) {
  if (state == SOURCE_STATE::PASSIVE) return;
  // A sound that is broken off already doesn't fade again, for longer.
  if (timeFade > 0 && actionType == AUDIO_ACTION_TYPE::FADE_OUT && _timeValue <= timeFade) return;
  if (timeFade > 0) return Ramp(0, timeFade, AUDIO_ACTION_TYPE::FADE_OUT);
  ForgetSound();
  actionType = AUDIO_ACTION_TYPE::OFF;
  state = SOURCE_STATE::PASSIVE;
  if (source) source->Stop();
  source = nullptr;
  SetActive(false);
}

void PooledVoice::EndByItself() {
  StopSound();
  // The voice is idle by now: the callback may start the next sound on it.
  Callback<> ended = std::exchange(_audioEndCallBack, nullptr);
  ended();
}

void PooledVoice::OnUpdate() {
  if (state == SOURCE_STATE::PASSIVE) return;
  float dt = Time::UnscaledDelta();
  bool isOneShot = audioType == AUDIO_TYPE::EFFECT && source && !source->IsLooping();
  if (isOneShot) {
    playTime -= dt;
    if (playTime <= 0 && !source->IsPlaying()) return EndByItself();  // it stood still while the app was left
  }
  if (actionType != AUDIO_ACTION_TYPE::FADE_IN && actionType != AUDIO_ACTION_TYPE::FADE_OUT) return;
  _timeValue = std::max(_timeValue - dt, 0.0f);
  if (_timeValue == 0) {
    if (actionType == AUDIO_ACTION_TYPE::FADE_OUT) return EndByItself();
    actionType = AUDIO_ACTION_TYPE::PLAYING;
  }
  _volume = _volumeFrom + (_volumeTo - _volumeFrom) * Clamp01(1 - _timeValue / _timeTotal);
  UpdateVolume();
}

}  // namespace lumo
