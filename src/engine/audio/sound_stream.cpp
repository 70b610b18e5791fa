/*
 * Keeps a sliding window of interleaved stereo values and mixes it out by position. Times become
 * value counts from the sound's start: first_ belongs to the front of the deque, next_ to the next
 * value mixed, and one mutex guards them all.
 */
#include "engine/audio/sound_stream.h"

#include <algorithm>
#include <cmath>

namespace lumo {

static constexpr int64_t kSecond = 2 * SoundStream::kRate;
static constexpr int64_t kMostDrift = kSecond / 8, kMostHeld = 30 * kSecond;

// Doubling after rounding keeps the count even, so left and right stay in step.
static int64_t SampleAt(double time) { return 2 * std::llround(std::clamp(time, -1e9, 1e9) * SoundStream::kRate); }

void SoundStream::Clear(double time) {
  std::lock_guard lock(mutex_);
  samples_.clear();
  first_ = next_ = SampleAt(time);
}

void SoundStream::Add(double time, std::span<const float> stereo) {
  std::lock_guard lock(mutex_);
  // A small gap or overlap is joined as it is: with one second held from 0, a block for 1.05 s has
  // a gap of 4410, under 11025.
  const int64_t place = SampleAt(time) - first_, gap = place - std::ssize(samples_);
  if (place + std::ssize(stereo) <= 0 || gap < -kMostDrift || place > kMostHeld) return;
  if (gap > kMostDrift) samples_.resize(static_cast<size_t>(place));
  samples_.insert(samples_.end(), stereo.begin(), stereo.end());
}

void SoundStream::ForgetBefore(double time) {
  std::lock_guard lock(mutex_);
  const int64_t passed = std::max<int64_t>(SampleAt(time) - 2 * kMostDrift - first_, 0);
  // first_ moves the whole way even if fewer values are held.
  samples_.erase(samples_.begin(), samples_.begin() + std::min(passed, std::ssize(samples_)));
  first_ += passed;
}

void SoundStream::KeepUpWith(double time) {
  std::lock_guard lock(mutex_);
  if (std::abs(SampleAt(time) - next_) > kMostDrift) next_ = SampleAt(time);
}

void SoundStream::MixInto(std::span<float> stereo, float volume) {
  std::lock_guard lock(mutex_);
  for (float& sample : stereo) {
    const int64_t at = next_++ - first_;
    if (at >= 0 && at < std::ssize(samples_)) sample += volume * samples_[static_cast<size_t>(at)];
  }
}

}  // namespace lumo
