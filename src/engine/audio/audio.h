#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/assets/assets.h"

namespace lumo {

struct ClipBackend;
struct VoiceBackend;

// A sound by its name: effects, music and voice lines, in another language as "voice/ka/fx_tx_welcome".
class AudioClip : public Asset {
 public:
  AudioClip();
  ~AudioClip() override;
  float length = 0;  // seconds
  std::string kind;  // what content says it is: "effect", "music", or of a spoken line "question", "praise" ...
  std::unique_ptr<ClipBackend> backend;

  // WAV, Ogg or MPEG audio bytes, for instance from a download; logs and gives none when they can't be read.
  static Ref<AudioClip> FromBytes(const std::string& bytes, std::string name);
};

struct PlayOptions {
  float volume = 1;
  bool loop = false;
  float delay = 0;
  float pitch = 1;
};

// One sound being played. It outlives who asked for it; times run on unscaled time.
class Voice : public Object {
 public:
  Voice();
  ~Voice() override;

  Ref<AudioClip> Clip() const;
  float Volume() const;
  void SetVolume(float volume);
  void SetPitch(float pitch);
  void SetDelay(float seconds);  // it begins that much later from now; without effect once it has begun
  bool HasBegun() const;
  bool IsLooping() const;
  bool IsPlaying() const;  // while its delay runs, too; not while paused
  float Time() const;      // its length once it is over
  void SetTime(float seconds);
  float Length() const;
  void Pause();
  void Resume();
  void Stop();

 private:
  friend class Audio;
  friend void UpdateAudio(double unscaledSeconds);
  std::unique_ptr<VoiceBackend> backend_;
};

class Audio {
 public:
  // A missing sound logs one line and gives no voice.
  static Ref<Voice> Play(const Ref<AudioClip>& clip, const PlayOptions& options = {});
  static Ref<Voice> Play(std::string_view name, const PlayOptions& options = {});
  static std::vector<Ref<Voice>> Playing();
  // Hears the name of every sound asked for, found or not; for tests.
  static void SetListener(std::function<void(const std::string& name)> listener);

  // Loudness of the output in equal bands from 0 to half the sample rate, for beat detectors. Ask every frame: without
  // a sound card, nothing is mixed while nobody asks.
  static std::vector<float> Spectrum(int bands);
};

}  // namespace lumo
