#pragma once

#include <memory>
#include <vector>

#include "engine/audio/backend.h"

namespace lumo {

class SoundMixer;

// Lets voices be heard: their samples go to the sound card. Without one they are mixed only while somebody looks at the
// spectrum, in step with the frames.
class SoundOutput {
 public:
  explicit SoundOutput(bool wantsCard);
  ~SoundOutput();

  void Follow(VoiceBackend& voice);  // once a frame, after the voice's clock went on
  void Advance(double seconds);
  void SetPaused(bool paused);
  std::vector<float> Spectrum(int bands);

 private:
  bool IsHeard() const { return card_ != 0 || sinceSpectrum_ < 1; }

  std::unique_ptr<SoundMixer> mixer_;  // none before somebody listens
  unsigned card_ = 0;
  double sinceSpectrum_ = 1;  // seconds
};

}  // namespace lumo
