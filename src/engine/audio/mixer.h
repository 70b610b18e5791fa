#pragma once

#include <map>
#include <memory>
#include <mutex>
#include <vector>

#include "engine/audio/backend.h"
#include "engine/audio/sound_stream.h"

struct ALCdevice_struct;
struct ALCcontext_struct;

namespace lumo {

// Turns voices into samples. Whoever wants them asks for them: the sound card on its own thread, or the frame loop.
class SoundMixer {
 public:
  static constexpr int kRate = SoundStream::kRate;

  SoundMixer();
  ~SoundMixer();

  void Follow(VoiceBackend& voice);
  void Drop(VoiceBackend& voice);  // falls silent at once; may be followed again
  void FreeUnused();               // sources whose sound has rung out, and samples beyond the limit

  void Mix(float* stereo, int frames);
  void MixByHand(double seconds);
  std::vector<float> Spectrum(int bands);

 private:
  // Decoded samples, shared by all voices that play them.
  struct Samples {
    unsigned buffer = 0;
    size_t size = 0;
    uint64_t lastUse = 0;
    bool isReady = false;
  };
  using File = std::shared_ptr<const SoundFile>;

  void FollowStream(VoiceBackend& voice);
  bool Begin(VoiceBackend& voice);
  void Leave(VoiceBackend& voice);
  Samples* ReadySamples(const File& file);
  void Decode(const File& file);
  void FreeOldSamples();
  unsigned NewSource();
  void FreeSource(unsigned source);

  ALCdevice_struct* device_ = nullptr;
  ALCcontext_struct* context_ = nullptr;
  std::vector<unsigned> ringingOut_;
  std::map<File, Samples> samples_;
  std::map<unsigned, File> playing_;  // by source
  size_t samplesSize_ = 0;
  uint64_t uses_ = 0;
  double owed_ = 0;  // frames of samples that the frame loop is still to mix

  std::mutex streamsMutex_;
  std::map<std::shared_ptr<SoundStream>, float> streams_;  // those that sound, with their volumes

  std::mutex heardMutex_;
  std::vector<float> heard_;  // the last samples of the left channel, oldest first from heardAt_ on
  size_t heardAt_ = 0;

  std::shared_ptr<SoundMixer*> self_;  // for samples that arrive when the mixer may be gone
};

}  // namespace lumo
