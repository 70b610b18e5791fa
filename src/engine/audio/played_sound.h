#pragma once

#include <memory>
#include <mutex>
#include <span>

#include "engine/audio/sound_decoder.h"

namespace lumo {

// A sound as it is played: one thread steers it while another mixes it. Changes of loudness take a few milliseconds, so
// that nothing clicks.
class PlayedSound {
 public:
  struct State {
    float volume = 1, pitch = 1;
    bool loops = false, isPaused = false;
  };
  PlayedSound(std::shared_ptr<const SoundSamples> sound, double time, const State& state);

  void Set(const State& state);
  void JumpTo(double time);
  void End();      // falls silent, and is over
  void RingOut();  // plays to its end
  bool IsOver() const;
  void MixInto(std::span<float> stereo, int rate);

 private:
  float Read(int64_t frame, int channel) const;
  float ReadBetween(int channel) const;

  const std::shared_ptr<const SoundSamples> sound_;
  const int64_t frames_;
  mutable std::mutex mutex_;
  State state_;
  double at_;  // in frames of the sound
  float loudness_;
  bool isEnding_ = false, isOver_ = false;
};

}  // namespace lumo
