/*
 * Plays one sound at a time: sets the item up, fades it and lays it to rest again. Both play
 * methods go through Prepare, then set or ramp the volume, then start the voice; from there
 * OnUpdate moves the fade and counts a one-shot down. The item's own volume is kept apart from the
 * global one and multiplied in UpdateVolume, so a changed global volume is heard only after that
 * call.
 */
#include "framework/ui/item_audio_source.h"

#include "framework/ui/manager_sounds.h"

namespace lumo {

REGISTER_TYPE(ItemAudioSource)

void ItemAudioSource::UpdateVolume() {
  bool isEffect = audioType == AUDIO_TYPE::EFFECT;
  if (source) source->SetVolume(_volume * (isEffect ? ManagerSounds::volumeGlobalEffects : ManagerSounds::volumeGlobalBackgrounds));
}

bool ItemAudioSource::Prepare(const std::shared_ptr<DataSound>& sound, AUDIO_TYPE type) {
  if (!sound->sound) return false;
  SetActive(true);
  dataSound = sound;
  audioType = type;
  actionType = AUDIO_ACTION_TYPE::NONE;
  // ChangeVolume ignores a PASSIVE item and is called before PlaySound sets ACTIVE, so the state
  // has to change here.
  state = SOURCE_STATE::IN_PROCESS;
  return true;
}

void ItemAudioSource::PlayEffect(const std::shared_ptr<DataSound>& sound, float timeFade, float timeDelay, float volume, bool loop) {
  if (!Prepare(sound, AUDIO_TYPE::EFFECT)) return;
  if (timeFade > -1e-7f) {
    _volume = 0;
    ChangeVolume(sound->volume * volume, timeFade);
  } else {
    ChangeVolume(volume, 0);
  }
  PlaySound(loop, timeDelay);
}

void ItemAudioSource::PlayBackground(const std::shared_ptr<DataSound>& sound, float timeFade, float timeDelay, float volume) {
  if (!Prepare(sound, AUDIO_TYPE::BACKGROUND)) return;
  // A fade-out would otherwise call back for an earlier sound.
  _audioEndCallBack = nullptr;
  if (timeFade > 0) _volume = 0;
  ChangeVolume(sound->volume * volume, timeFade);
  PlaySound(true, timeDelay);
}

void ItemAudioSource::PlaySound(bool loop, float delay) {
  state = SOURCE_STATE::ACTIVE;
  // Starts silent; UpdateVolume below sets the real volume, which is 0 when a fade-in begins.
  source = Audio::Play(dataSound->sound, {.volume = 0, .loop = loop, .delay = delay});
  // Half a second to spare: a 2 s sound delayed by 1 s gets 3.5 s.
  playTime = dataSound->sound->length + 0.5f + delay;
  UpdateVolume();
}

void ItemAudioSource::Ramp(float to, float seconds, AUDIO_ACTION_TYPE type) {
  _volumeFrom = _volume;
  _volumeTo = to;
  _timeValue = _timeTotal = seconds;
  actionType = type;
}

void ItemAudioSource::ChangeVolume(float volumeTo, float timeFade) {
  if (!dataSound || state == SOURCE_STATE::PASSIVE) return;
  // FADE_IN also serves ramps to a lower volume; only FADE_OUT ends the sound.
  if (timeFade != 0) return Ramp(volumeTo, timeFade, AUDIO_ACTION_TYPE::FADE_IN);
  _volume = volumeTo;
  actionType = AUDIO_ACTION_TYPE::NONE;
  UpdateVolume();
}

void ItemAudioSource::StopSound(float timeFade) {
  if (!dataSound) return;
  if (timeFade > 0) {
    Ramp(0, timeFade, AUDIO_ACTION_TYPE::FADE_OUT);
    state = SOURCE_STATE::ACTIVE;
    return;
  }
  dataSound = nullptr;
  actionType = AUDIO_ACTION_TYPE::OFF;
  state = SOURCE_STATE::PASSIVE;
  if (source) source->Stop();
  source = nullptr;
  SetActive(false);
}

void ItemAudioSource::EndByItself() {
  StopSound();
  // The voice is idle by now: the callback may start the next sound on it.
  Callback<> ended = std::exchange(_audioEndCallBack, nullptr);
  ended();
}

void ItemAudioSource::OnUpdate() {
  if (state == SOURCE_STATE::PASSIVE) return;
  float dt = Time::UnscaledDelta();
  bool isOneShot = state == SOURCE_STATE::ACTIVE && audioType == AUDIO_TYPE::EFFECT && source && !source->IsLooping();
  if (isOneShot && playTime > 0) {
    playTime -= dt;
    if (playTime <= 0) {
      playTime = -1;
      return EndByItself();
    }
  }
  if (actionType != AUDIO_ACTION_TYPE::FADE_IN && actionType != AUDIO_ACTION_TYPE::FADE_OUT) return;
  _timeValue = std::max(_timeValue - dt, 0.0f);
  if (_timeValue == 0) {
    if (actionType == AUDIO_ACTION_TYPE::FADE_OUT) return EndByItself();
    actionType = AUDIO_ACTION_TYPE::PLAYING;
  }
  // From 0.2 to 1 in 2 s, with 0.5 s left: 0.2 + 0.8 * 0.75 = 0.8. At 0 s left it is exactly the
  // target.
  _volume = _volumeFrom + (_volumeTo - _volumeFrom) * Clamp01(1 - _timeValue / _timeTotal);
  UpdateVolume();
}

}  // namespace lumo
