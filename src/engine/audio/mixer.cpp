/*
 * Keeps one played sound for each voice that is heard, and adds them all up into stereo blocks.
 * Follow compares a voice with its sound and begins, steers or releases it; samples are read on a
 * worker, so a voice may be followed several times before its sound begins. Mix walks the sounds
 * and streams under a lock, and leaves the left channel in a ring from which Spectrum reads.
 * FreeUnused must be called regularly, for finished sounds and idle samples stay until then.
 */
#include "engine/audio/mixer.h"

#include <algorithm>
#include <cmath>

#include "engine/app.h"
#include "engine/core/log.h"
#include "engine/core/math.h"
#include "engine/storage/disk.h"

namespace lumo {

namespace {

constexpr size_t kMostSamples = 2 << 20;  // bytes kept for sounds that are not playing
constexpr float kLong = 10;               // seconds; what lasts longer is decoded while it is played
// The longest stretch that the spectrum can look at: 8192 samples fill 4096 bands, and bands
// beyond these stay 0.
constexpr size_t kHeard = 1 << 13;

// Peaks are rounded off rather than cut.
int16_t Amplified(int16_t sample, float gain) {
  // Up to 0.6 nothing changes, and above it the curve can't pass 0.95, so the result fits 16 bits.
  // A sample of 16384 with a gain of 2 would be 1.0 and becomes about 0.885.
  constexpr float kRound = 0.6f, kRoom = 0.35f;
  float value = static_cast<float>(sample) / 32768 * gain, over = std::abs(value) - kRound;
  if (over > 0) value = std::copysign(kRound + kRoom * std::tanh(over / kRoom), value);
  return static_cast<int16_t>(32767 * value);
}

SoundSamples ReadSamples(const SoundFile& file) {
  std::string bytes = file.bytes;
  if (!file.path.empty()) ReadDiskFile(Assets::FullPath(file.path), bytes);
  auto decoder = std::make_shared<SoundDecoder>(bytes);
  // A gain is worked into the samples themselves, so a recording that has one is decoded whole,
  // however long it is.
  const bool isAsRecorded = file.gain == 1;
  if (isAsRecorded && decoder->Frames() > kLong * decoder->Rate())
    return {.rate = decoder->Rate(), .channels = decoder->Channels(), .decoder = decoder};
  SoundSamples sound = SoundSamples::From(*decoder);
  if (sound.rate == 0) Log::Error("the sound " + file.path + " can't be read");
  if (!isAsRecorded)
    for (int16_t& sample : sound.samples) sample = Amplified(sample, file.gain);
  return sound;
}

}  // namespace

SoundMixer::SoundMixer() : heard_(kHeard), self_(std::make_shared<SoundMixer*>(this)) {}
SoundMixer::~SoundMixer() { *self_ = nullptr; }

void SoundMixer::Follow(VoiceBackend& voice) {
  const bool isLate = voice.IsLate();
  if (voice.isOver && !isLate) return Leave(voice);
  if (voice.file->stream) return FollowStream(voice);
  const PlayedSound::State state{std::min(voice.volume, 1.0f), voice.pitch, voice.loops, voice.isPaused};
  // A voice that is paused or delayed gets no sound yet. Where Begin fails because the samples
  // aren't there, the next call tries again.
  if (!voice.sound && ((!voice.IsSounding() && !isLate) || !Begin(voice, state))) return;
  voice.sound->Set(state);
  if (std::exchange(voice.hasJumped, false)) voice.sound->JumpTo(voice.time);
}

void SoundMixer::FollowStream(VoiceBackend& voice) {
  if (!voice.IsSounding()) return Drop(voice);
  voice.file->stream->KeepUpWith(voice.time);
  std::lock_guard lock(playingMutex_);
  streams_[voice.file->stream] = voice.volume;
}

// A sound whose samples are still being read begins late rather than cut.
bool SoundMixer::Begin(VoiceBackend& voice, const PlayedSound::State& state) {
  // The place is kept while the samples are read: a voice first followed at 0.2 s whose samples
  // come at 0.5 s still begins at 0.2 s. A jump in between sets it anew.
  if (std::exchange(voice.hasJumped, false) || voice.heardFrom < 0) voice.heardFrom = voice.time;
  const auto samples = SamplesOf(voice.file);
  if (!samples) return false;
  // Marked as cut, so that it doesn't count as late once its clock has run out.
  if (samples->rate == 0) return voice.isCut = true, false;  // it can't be read
  voice.sound = std::make_shared<PlayedSound>(samples, voice.heardFrom, state);
  std::lock_guard lock(playingMutex_);
  sounds_.push_back(voice.sound);
  return true;
}

void SoundMixer::Drop(VoiceBackend& voice) {
  // The list of sounds still holds it, so it can fade out after the voice has let go.
  if (voice.sound) std::exchange(voice.sound, nullptr)->End();
  voice.heardFrom = -1;
  if (!voice.file->stream) return;
  std::lock_guard lock(playingMutex_);
  streams_.erase(voice.file->stream);
}

// The card is a little behind the clock: what was not cut may ring out.
void SoundMixer::Leave(VoiceBackend& voice) {
  if (voice.isCut || !voice.sound) return Drop(voice);
  if (std::exchange(voice.hasJumped, false)) voice.sound->JumpTo(voice.time);
  std::exchange(voice.sound, nullptr)->RingOut();
  voice.heardFrom = -1;  // else it would count as late, and begin again
}

void SoundMixer::FreeUnused() {
  {
    std::lock_guard lock(playingMutex_);
    // A count of 1 means that no voice holds it any more; one that does could still make it jump
    // back and play on.
    std::erase_if(sounds_, [](auto& sound) { return sound->IsOver() && sound.use_count() == 1; });
  }
  FreeOldSamples();
}

size_t SoundMixer::Samples::Size() const {
  if (!sound) return 0;
  return sound->decoder ? sound->decoder->Size() : sound->samples.size() * sizeof(int16_t);
}

void SoundMixer::FreeOldSamples() {
  size_t idleSize = 0;
  auto oldest = samples_.end();
  for (auto at = samples_.begin(); at != samples_.end(); ++at) {
    if (!at->second.IsIdle()) continue;
    idleSize += at->second.Size();
    if (oldest == samples_.end() || at->second.lastUse < oldest->second.lastUse) oldest = at;
  }
  // At most one entry goes per call, the one used longest ago. Entries whose samples are still
  // being read aren't idle, so they are never chosen.
  if (idleSize > kMostSamples) samples_.erase(oldest);
}

std::shared_ptr<const SoundSamples> SoundMixer::SamplesOf(const File& file) {
  auto [entry, isNew] = samples_.try_emplace(file);
  if (isNew) Decode(file);
  entry->second.lastUse = ++uses_;
  return entry->second.sound;
}

void SoundMixer::Decode(const File& file) {
  auto sound = std::make_shared<SoundSamples>();
  App::OnWorker([file, sound] { *sound = ReadSamples(*file); },
                [self = self_, file, sound] {
                  // The destructor clears the pointer behind self, and samples that come later are
                  // dropped.
                  if (*self) (*self)->samples_[file].sound = sound;
                });
}

void SoundMixer::Mix(float* stereo, int frames) {
  // The sounds add to what is there, so the block has to start silent.
  std::fill_n(stereo, 2 * frames, 0.0f);
  const std::span<float> all(stereo, 2 * static_cast<size_t>(frames));
  std::scoped_lock lock(playingMutex_, heardMutex_);
  for (auto& sound : sounds_) sound->MixInto(all, kRate);
  for (auto& [stream, volume] : streams_) stream->MixInto(all, volume);
  for (int i = 0; i < frames; ++i) {
    heard_[heardAt_] = stereo[2 * i];
    heardAt_ = (heardAt_ + 1) % heard_.size();
  }
}

void SoundMixer::MixByHand(double seconds) {
  owed_ += seconds * kRate;
  float block[2 * 1024];
  // Of 1500.4 frames owed, blocks of 1024 and 476 are mixed, and 0.4 waits for the next call.
  while (owed_ >= 1) {
    int frames = static_cast<int>(std::min(owed_, 1024.0));
    Mix(block, frames);
    owed_ -= frames;
  }
}

// Of the newest samples, under a Hamming window: 1 is a full-scale sine in the middle of its band.
std::vector<float> SoundMixer::Spectrum(int bands) {
  // Two samples make a band: 64 bands look at the newest 128 samples.
  size_t count = std::min<size_t>(2 * static_cast<size_t>(std::max(bands, 0)), heard_.size());
  std::vector<float> samples(count), loudness(static_cast<size_t>(std::max(bands, 0)));
  float windowSum = 0;
  {
    std::lock_guard lock(heardMutex_);
    for (size_t i = 0; i < count; ++i) {
      float window = 0.54f - 0.46f * std::cos(2 * kPi * static_cast<float>(i) / static_cast<float>(count - 1));
      // The ring's size is added first, so that the unsigned index can't drop below zero.
      samples[i] = window * heard_[(heardAt_ + heard_.size() - count + i) % heard_.size()];
      windowSum += window;
    }
  }
  // Goertzel's method: each band runs a small resonator over the samples, tuned to as many cycles
  // per window as the band's number.
  for (size_t band = 0; band < count / 2; ++band) {
    double factor = 2 * std::cos(2 * M_PI * static_cast<double>(band) / static_cast<double>(count));
    double last = 0, before = 0;
    for (float sample : samples) before = std::exchange(last, sample + factor * last - before);
    double power = last * last + before * before - factor * last * before;
    // Rounding may push the power just below zero, where the root would be no number.
    loudness[band] = static_cast<float>(2 * std::sqrt(std::max(power, 0.0)) / windowSum);
  }
  return loudness;
}

}  // namespace lumo
