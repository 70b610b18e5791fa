#pragma once

#include <future>
#include <memory>
#include <string>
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
  struct Card {
    unsigned id = 0;  // 0 is none
    std::string error;
  };
  static Card Open(SoundMixer* mixer, unsigned lost);
  void LookAfterCard(double seconds);
  void StartOpening();
  void Take(const Card& card);
  bool IsHeard() const { return card_ != 0 || sinceSpectrum_ < 1; }

  std::unique_ptr<SoundMixer> mixer_;  // none before somebody listens
  bool wantsCard_, isPaused_ = false, hasWarned_ = false;
  unsigned card_ = 0;
  std::future<Card> opening_;
  double sinceLook_ = 0, sinceSpectrum_ = 1;  // seconds
};

}  // namespace lumo
