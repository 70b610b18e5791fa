#pragma once

#include <cstdint>
#include <string>
#include <vector>

namespace lumo {

struct SoundSamples {
  int rate = 0, channels = 0;
  std::vector<int16_t> samples;  // channels interleaved
};

// WAV, Ogg, FLAC and MPEG audio. Any thread may call these.
bool ReadSoundLength(const std::string& bytes, float& seconds);
bool ReadSound(const std::string& bytes, SoundSamples& sound);

}  // namespace lumo
