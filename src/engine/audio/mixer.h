#pragma once

#include <map>
#include <memory>
#include <mutex>
#include <vector>

#include "engine/audio/backend.h"
#include "engine/audio/played_sound.h"
#include "engine/audio/sound_stream.h"

namespace lumo {

// Turns voices into samples. Whoever wants them asks for them: the sound card on its own thread, or the frame loop.
class SoundMixer {
 public:
  static constexpr int kRate = SoundStream::kRate;

  SoundMixer();
  ~SoundMixer();

  void Follow(VoiceBackend& voice);
  void Drop(VoiceBackend& voice);  // falls silent at once; may be followed again
  void FreeUnused();               // sounds that are over, and samples beyond the limit

  void Mix(float* stereo, int frames);
  void MixByHand(double seconds);
  std::vector<float> Spectrum(int bands);

 private:
  // Decoded samples, shared by all voices that play them.
  struct Samples {
    std::shared_ptr<const SoundSamples> sound;  // none before they are read
    uint64_t lastUse = 0;
    size_t Size() const;
    bool IsIdle() const { return sound && sound.use_count() == 1; }
  };
  using File = std::shared_ptr<const SoundFile>;

  void FollowStream(VoiceBackend& voice);
  bool Begin(VoiceBackend& voice, const PlayedSound::State& state);
  void Leave(VoiceBackend& voice);
  std::shared_ptr<const SoundSamples> SamplesOf(const File& file);
  void Decode(const File& file);
  void FreeOldSamples();

  std::map<File, Samples> samples_;
  uint64_t uses_ = 0;
  double owed_ = 0;  // frames of samples that the frame loop is still to mix

  std::mutex playingMutex_;
  std::vector<std::shared_ptr<PlayedSound>> sounds_;
  std::map<std::shared_ptr<SoundStream>, float> streams_;  // those that sound, with their volumes

  std::mutex heardMutex_;
  std::vector<float> heard_;  // the last samples of the left channel, oldest first from heardAt_ on
  size_t heardAt_ = 0;

  std::shared_ptr<SoundMixer*> self_;  // for samples that arrive when the mixer may be gone
};

}  // namespace lumo
