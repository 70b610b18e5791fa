#pragma once

#include "engine/audio/audio.h"

namespace lumo {

// For tests that are about time: the line takes so long, whoever has recorded it, while somebody holds the clip.
inline Ref<AudioClip> RecordedFor(float seconds, const std::string& line) {
  Ref<AudioClip> clip = Assets::Find<AudioClip>(line);
  clip->length = seconds;
  return clip;
}

}  // namespace lumo
