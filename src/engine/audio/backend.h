#pragma once

#include <memory>
#include <string>

#include "engine/audio/audio.h"

namespace lumo {

class PlayedSound;
class SoundStream;

// Where a clip's samples come from; read when the clip is first heard.
struct SoundFile {
  std::string path;   // below the content folder, or
  std::string bytes;  // the file itself, or
  std::shared_ptr<SoundStream> stream;
  float gain = 1;  // brings a recording to the others' loudness
};

struct ClipBackend {
  std::shared_ptr<const SoundFile> file;
};

// A voice's clock is all that games see. The output follows it as long as anybody listens.
struct VoiceBackend {
  Ref<AudioClip> clip;
  std::shared_ptr<const SoundFile> file;
  float length = 0, volume = 1, pitch = 1;
  bool loops = false, isPaused = false, hasBegun = false, isOver = false, isCut = false;
  double delay = 0, time = 0;

  bool IsSounding() const { return !isPaused && !isOver && delay <= 0; }
  // It was over before its samples were read, and is to be heard all the same.
  bool IsLate() const { return isOver && !isCut && !sound && !file->stream && heardFrom >= 0; }
  void Advance(double seconds);

  // The output's own.
  std::shared_ptr<PlayedSound> sound;
  double heardFrom = -1;  // where it was when somebody began to listen
  bool hasJumped = false;
};

}  // namespace lumo
