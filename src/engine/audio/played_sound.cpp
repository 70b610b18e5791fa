/*
 * Plays one sound into stereo blocks, at its own pitch and the output's rate. MixInto moves a
 * fractional position through the frames, reads between them along a curve, and adds the result
 * while the loudness creeps towards the wanted volume. The other methods only change the state
 * under the mutex, and the next block obeys it.
 */
#include "engine/audio/played_sound.h"

#include <algorithm>
#include <cmath>

namespace lumo {

// From silence to full volume takes 256 frames of output, about 5 ms at 48000 Hz.
static constexpr float kFadePerFrame = 1 / 256.0f;
static constexpr float kMonoShare = 0.596f;  // on either side; the volumes of all content are set for it

// The samples must have been readable, for no channels would mean a division by zero. The loudness
// starts at the volume, so the first attack isn't faded.
PlayedSound::PlayedSound(std::shared_ptr<const SoundSamples> sound, double time, const State& state)
    : sound_(std::move(sound)),
      frames_(sound_->decoder ? sound_->decoder->Frames() : std::ssize(sound_->samples) / sound_->channels),
      state_(state),
      at_(time * sound_->rate),
      loudness_(state.volume) {}

void PlayedSound::Set(const State& state) {
  std::lock_guard lock(mutex_);
  state_ = state;
}

void PlayedSound::JumpTo(double time) {
  std::lock_guard lock(mutex_);
  at_ = time * sound_->rate;
  isOver_ = false;
}

void PlayedSound::End() {
  std::lock_guard lock(mutex_);
  isEnding_ = true;
}

void PlayedSound::RingOut() {
  std::lock_guard lock(mutex_);
  state_.loops = false;
}

bool PlayedSound::IsOver() const {
  std::lock_guard lock(mutex_);
  return isOver_;
}

float PlayedSound::Read(int64_t frame, int channel) const {
  // In a loop of 1000 frames, -1 becomes 999 and 1000 becomes 0, so the curve runs smoothly over
  // the seam.
  if (state_.loops) frame = (frame + frames_) % frames_;
  if (frame < 0 || frame >= frames_) return 0;
  const size_t at = static_cast<size_t>(frame * sound_->channels + channel);
  return static_cast<float>(sound_->decoder ? sound_->decoder->Sample(frame, channel) : sound_->samples[at]) / 32768;
}

// A smooth curve through the four samples around it.
float PlayedSound::ReadBetween(int channel) const {
  const auto frame = static_cast<int64_t>(at_);
  const float share = static_cast<float>(at_ - static_cast<double>(frame));
  const float b = Read(frame, channel);
  if (share == 0) return b;
  const float a = Read(frame - 1, channel), c = Read(frame + 1, channel), d = Read(frame + 2, channel);
  // It gives b at a share of 0 and would reach c at 1, so neighbouring stretches meet.
  return b + share / 2 * (c - a + share * (2 * a - 5 * b + 4 * c - d + share * (3 * (b - c) + d - a)));
}

void PlayedSound::MixInto(std::span<float> stereo, int rate) {
  std::lock_guard lock(mutex_);
  // A sound of 44100 Hz on an output of 48000 moves 0.91875 frames a step. The floor on the pitch
  // keeps it moving forward.
  const double step = std::max(state_.pitch, 0.01f) * static_cast<double>(sound_->rate) / rate;
  const bool isSilenced = isEnding_ || state_.isPaused;
  const float wanted = isSilenced ? 0 : state_.volume;
  for (size_t i = 0; i + 1 < stereo.size() && !isOver_; i += 2) {
    loudness_ += std::clamp(wanted - loudness_, -kFadePerFrame, kFadePerFrame);
    if (isSilenced && loudness_ <= 0) {
      // A paused sound stops here too, but keeps its place and isn't over.
      isOver_ = isEnding_;
      return;
    }
    const float left = ReadBetween(0);
    if (sound_->channels == 2) {
      stereo[i] += loudness_ * left;
      stereo[i + 1] += loudness_ * ReadBetween(1);
    } else {
      for (size_t side : {i, i + 1}) stereo[side] += loudness_ * kMonoShare * left;
    }
    at_ += step;
    if (at_ < static_cast<double>(frames_)) continue;
    isOver_ = !state_.loops;
    // A loop keeps the fraction: 1000.4 of 1000 frames goes on at 0.4.
    at_ = isOver_ ? static_cast<double>(frames_) : std::fmod(at_, static_cast<double>(frames_));
  }
}

}  // namespace lumo
