#pragma once

#include "engine/audio/audio.h"
#include "engine/core/per_run.h"

namespace lumo {

// Whose tune is heard. There is one at a time, however many screens lie over each other:
// - A screen that opens names its tune. The tune before gives way, and waits.
// - When a tune is stopped, the one that waited last comes back.
// - A screen that comes back names its tune again: what was opened over it is over.
// - When a game ends, or all sounds are stopped, nothing waits any more.
//
// Engines, water and birds aren't tunes and sound beside them, however long.
class Music {
 public:
  static bool IsTune(const AudioClip& clip) { return clip.kind == "music"; }

  // For the sound manager alone.
  static void Begin(const std::string& tune, float volume);
  static void End(const std::string& tune);
  static void Forget() { _tunes.clear(); }

 private:
  struct Tune {
    std::string name;
    float volume;
  };
  static inline PerRun<std::vector<Tune>> _tunes;  // the last one is heard, the others wait
};

}  // namespace lumo
