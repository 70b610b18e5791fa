#pragma once

#include <cstdint>
#include <deque>
#include <mutex>
#include <span>

namespace lumo {

// A few seconds of a long sound, in stereo: one thread adds to them while another mixes them. What is missing is
// silent.
class SoundStream {
 public:
  static constexpr int kRate = 44100;

  void Clear(double time);  // what is added from now on counts from that time on
  void Add(double time, std::span<const float> stereo);
  void ForgetBefore(double time);

  void KeepUpWith(double time);  // the card has a clock of its own: it is set only when it is plainly off
  void MixInto(std::span<float> stereo, float volume);

 private:
  std::mutex mutex_;
  std::deque<float> samples_;
  int64_t first_ = 0, next_ = 0;  // counted in samples from the sound's start: the first here, the next to be heard
};

}  // namespace lumo
