/*
 * Keeps the voices being played and moves them along with each UpdateAudio. Play fills a voice's
 * backend and puts the voice into the service's list, which owns it, so it plays on when the
 * caller drops the Ref. An update advances each voice, lets the output follow it, and then removes
 * voices that are over and no longer held. StartAudio must come first, as UpdateAudio, PauseAudio
 * and Spectrum use the output without a check.
 */
#include "engine/audio/audio.h"

#include <algorithm>
#include <cmath>

#include "engine/app.h"
#include "engine/audio/backend.h"
#include "engine/audio/clips.h"
#include "engine/audio/output.h"
#include "engine/core/log.h"
#include "engine/phases.h"

namespace lumo {

namespace {

struct Service {
  std::unique_ptr<SoundOutput> output;
  std::vector<std::unique_ptr<Voice>> voices;  // in order of asking
  bool isPaused = false;
  std::function<void(const std::string& name)> listener;
} service;

}  // namespace

void VoiceBackend::Advance(double seconds) {
  if (isPaused || isOver) return;
  delay -= seconds;
  if (delay > 0) return;
  if (!std::exchange(hasBegun, true)) heardFrom = time;  // its first frame is heard, too
  // Below zero, the delay is the part of the step left for playing: a delay of 0.01 and a step of
  // 0.016 leave 0.006 seconds, times the pitch. Without a delay it is the whole step.
  time += -std::exchange(delay, 0) * pitch;
  if (time < length) return;
  // A loop without length ends as well, since fmod by zero gives no number. Otherwise 2.3 in a
  // clip of 2 seconds wraps to 0.3.
  isOver = !loops || length <= 0;
  time = isOver ? length : std::fmod(time, length);
}

void ReloadSounds() { StartClips(); }

void StartAudio(const AppOptions& options) {
  StartClips();
  service.output = std::make_unique<SoundOutput>(!options.headless && !options.stepped);
}

void UpdateAudio(double unscaledSeconds) {
  if (service.isPaused) return;
  for (auto& voice : service.voices) {
    if (voice->backend_->isPaused && voice->Handle()->refs == 1) voice->Stop();  // nobody can resume it
    voice->backend_->Advance(unscaledSeconds);
    service.output->Follow(*voice->backend_);
  }
  service.output->Advance(unscaledSeconds);
  // Only after the output has followed the voice's last state. A voice that somebody still holds
  // stays in the list, even when it is over.
  std::erase_if(service.voices, [](auto& voice) {
    const VoiceBackend& backend = *voice->backend_;
    return backend.isOver && !backend.IsLate() && voice->Handle()->refs == 1;
  });
}

void PauseAudio(bool paused) {
  service.isPaused = paused;
  service.output->SetPaused(paused);
}

// The listener stays set.
void StopAudio() {
  service.voices.clear();
  service.output = nullptr;
  service.isPaused = false;
}

Voice::Voice() : backend_(std::make_unique<VoiceBackend>()) {}
Voice::~Voice() = default;

Ref<AudioClip> Voice::Clip() const { return backend_->clip; }
float Voice::Volume() const { return backend_->volume; }
void Voice::SetVolume(float volume) { backend_->volume = std::max(volume, 0.0f); }
// At pitch 0 the delay still runs out, but then the time stands still.
void Voice::SetPitch(float pitch) { backend_->pitch = std::max(pitch, 0.0f); }
bool Voice::IsLooping() const { return backend_->loops; }
// PauseAudio doesn't show here: it stops the service and leaves each voice's own flag alone.
bool Voice::IsPlaying() const { return !backend_->isOver && !backend_->isPaused; }
float Voice::Time() const { return static_cast<float>(backend_->time); }
float Voice::Length() const { return backend_->length; }
bool Voice::HasBegun() const { return backend_->hasBegun; }
void Voice::Pause() { backend_->isPaused = true; }
void Voice::Resume() { backend_->isPaused = false; }

void Voice::SetDelay(float seconds) {
  if (!backend_->hasBegun) backend_->delay = std::max(seconds, 0.0f);
}

// A voice that is over stays over, wherever its time is moved.
void Voice::SetTime(float seconds) {
  backend_->time = std::clamp(seconds, 0.0f, backend_->length);
  backend_->hasJumped = true;
}

void Voice::Stop() {
  // A voice that ran to its end thus never counts as cut.
  if (backend_->isOver) return;
  backend_->isOver = backend_->isCut = true;
}

Ref<Voice> Audio::Play(const Ref<AudioClip>& clip, const PlayOptions& options) {
  if (!clip) {
    Log::Error("there is no clip to play");
    return nullptr;
  }
  if (service.listener) service.listener(clip->name);
  auto voice = std::make_unique<Voice>();
  VoiceBackend& backend = *voice->backend_;
  backend.clip = clip;
  backend.file = clip->backend->file;
  backend.length = clip->length;
  backend.loops = options.loop;
  backend.delay = std::max(options.delay, 0.0f);
  voice->SetVolume(options.volume);
  voice->SetPitch(options.pitch);
  return service.voices.emplace_back(std::move(voice)).get();
}

Ref<Voice> Audio::Play(std::string_view name, const PlayOptions& options) {
  if (Ref<AudioClip> clip = Assets::Find<AudioClip>(name)) return Play(clip, options);
  // Only for a missing sound: the other Play has already told the listener about one that was
  // found, so each request is heard once.
  if (service.listener) service.listener(std::string(name));
  Log::Error("there is no sound \"" + std::string(name) + "\"");
  return nullptr;
}

void Audio::SetListener(std::function<void(const std::string& name)> listener) {
  service.listener = std::move(listener);
}

std::vector<Ref<Voice>> Audio::Playing() {
  std::vector<Ref<Voice>> playing;
  for (auto& voice : service.voices)
    if (voice->IsPlaying()) playing.push_back(voice.get());
  return playing;
}

std::vector<float> Audio::Spectrum(int bands) { return service.output->Spectrum(bands); }

}  // namespace lumo
