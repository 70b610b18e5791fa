#define AL_ALEXT_PROTOTYPES
#include "engine/audio/mixer.h"

#include <AL/al.h>
#include <AL/alc.h>
#include <AL/alext.h>

#include <algorithm>
#include <cmath>
#include <cstdlib>

#include "engine/app.h"
#include "engine/audio/sound_reader.h"
#include "engine/core/log.h"
#include "engine/core/math.h"
#include "engine/storage/disk.h"

namespace lumo {

namespace {

constexpr size_t kMostSamples = 2 << 20;  // bytes kept for sounds that are not playing
constexpr size_t kHeard = 1 << 13;

ALint StateOf(ALuint source) {
  ALint state = 0;
  alGetSourcei(source, AL_SOURCE_STATE, &state);
  return state;
}

// Peaks are rounded off rather than cut.
int16_t Amplified(int16_t sample, float gain) {
  constexpr float kRound = 0.6f, kRoom = 0.35f;
  float value = static_cast<float>(sample) / 32768 * gain, over = std::abs(value) - kRound;
  if (over > 0) value = std::copysign(kRound + kRoom * std::tanh(over / kRoom), value);
  return static_cast<int16_t>(32767 * value);
}

SoundSamples ReadSamples(const SoundFile& file) {
  SoundSamples sound;
  std::string bytes = file.bytes;
  bool isRead = file.path.empty() || ReadDiskFile(Assets::FullPath(file.path), bytes);
  if (!isRead || !ReadSound(bytes, sound)) Log::Error("the sound " + file.path + " can't be read");
  if (file.gain != 1)
    for (int16_t& sample : sound.samples) sample = Amplified(sample, file.gain);
  return sound;
}

}  // namespace

SoundMixer::SoundMixer() : heard_(kHeard), self_(std::make_shared<SoundMixer*>(this)) {
  // The library only mixes for us. Left alone it probes every sound server, and a kill then leaves JACK's lock behind.
  setenv("ALSOFT_DRIVERS", "null", 1);
  device_ = alcLoopbackOpenDeviceSOFT(nullptr);
  const ALCint format[] = {ALC_FORMAT_CHANNELS_SOFT,
                           ALC_STEREO_SOFT,
                           ALC_FORMAT_TYPE_SOFT,
                           ALC_FLOAT_SOFT,
                           ALC_FREQUENCY,
                           kRate,
                           ALC_HRTF_SOFT,
                           ALC_FALSE,
                           ALC_MAX_AUXILIARY_SENDS,
                           0,
                           0};
  if (device_) context_ = alcCreateContext(device_, format);
  if (!context_) Log::Error("no sound: the mixer can't be made");
  alcMakeContextCurrent(context_);
}

SoundMixer::~SoundMixer() {
  *self_ = nullptr;
  if (context_) {
    while (!playing_.empty()) FreeSource(playing_.begin()->first);
    for (auto& [file, samples] : samples_) alDeleteBuffers(1, &samples.buffer);
    alcMakeContextCurrent(nullptr);
    alcDestroyContext(context_);
  }
  if (device_) alcCloseDevice(device_);
}

void SoundMixer::Follow(VoiceBackend& voice) {
  if (voice.isOver) return Leave(voice);
  if (voice.file->stream) return FollowStream(voice);
  if (!voice.source && (!voice.IsSounding() || !Begin(voice))) return;
  alSourcef(voice.source, AL_GAIN, voice.volume);
  alSourcef(voice.source, AL_PITCH, std::max(voice.pitch, 0.01f));
  alSourcei(voice.source, AL_LOOPING, voice.loops);
  ALint state = StateOf(voice.source);
  if (std::exchange(voice.hasJumped, false)) {
    alSourcef(voice.source, AL_SEC_OFFSET, static_cast<float>(voice.time));
    if (state == AL_STOPPED) alSourcePlay(voice.source);
  }
  if (voice.isPaused && state == AL_PLAYING) alSourcePause(voice.source);
  if (!voice.isPaused && (state == AL_PAUSED || state == AL_INITIAL)) alSourcePlay(voice.source);
}

void SoundMixer::FollowStream(VoiceBackend& voice) {
  if (!voice.IsSounding()) return Drop(voice);
  voice.file->stream->KeepUpWith(voice.time);
  std::lock_guard lock(streamsMutex_);
  streams_[voice.file->stream] = voice.volume;
}

// A sound whose samples are still being read begins late rather than cut.
bool SoundMixer::Begin(VoiceBackend& voice) {
  if (voice.heardFrom < 0) voice.heardFrom = voice.time;
  Samples* samples = ReadySamples(voice.file);
  if (!samples || !samples->buffer) return false;
  voice.source = NewSource();
  if (!voice.source) return false;
  playing_[voice.source] = voice.file;
  alSourcei(voice.source, AL_BUFFER, static_cast<ALint>(samples->buffer));
  alSourcef(voice.source, AL_SEC_OFFSET, static_cast<float>(voice.heardFrom));
  return true;
}

void SoundMixer::Drop(VoiceBackend& voice) {
  if (voice.source) FreeSource(voice.source);
  voice.source = 0;
  voice.heardFrom = -1;
  if (!voice.file->stream) return;
  std::lock_guard lock(streamsMutex_);
  streams_.erase(voice.file->stream);
}

// The card is a little behind the clock: what was not cut may ring out.
void SoundMixer::Leave(VoiceBackend& voice) {
  if (voice.isCut || !voice.source) return Drop(voice);
  alSourcei(voice.source, AL_LOOPING, AL_FALSE);
  ringingOut_.push_back(std::exchange(voice.source, 0));
}

unsigned SoundMixer::NewSource() {
  ALuint source = 0;
  alGetError();
  alGenSources(1, &source);
  if (alGetError() != AL_NO_ERROR) return 0;  // too many at once: this one is not heard
  alSourcei(source, AL_SOURCE_RELATIVE, AL_TRUE);
  return source;
}

void SoundMixer::FreeSource(unsigned source) {
  alDeleteSources(1, &source);
  playing_.erase(source);
}

void SoundMixer::FreeUnused() {
  std::erase_if(ringingOut_, [this](unsigned source) {
    if (StateOf(source) == AL_PLAYING) return false;
    FreeSource(source);
    return true;
  });
  if (samplesSize_ > kMostSamples) FreeOldSamples();
}

void SoundMixer::FreeOldSamples() {
  auto isPlaying = [this](const File& file) {
    return std::any_of(playing_.begin(), playing_.end(), [&](auto& entry) { return entry.second == file; });
  };
  auto oldest = samples_.end();
  size_t idleSize = 0;
  for (auto at = samples_.begin(); at != samples_.end(); ++at) {
    if (!at->second.isReady || isPlaying(at->first)) continue;
    idleSize += at->second.size;
    if (oldest == samples_.end() || at->second.lastUse < oldest->second.lastUse) oldest = at;
  }
  if (idleSize <= kMostSamples) return;
  samplesSize_ -= oldest->second.size;
  alDeleteBuffers(1, &oldest->second.buffer);
  samples_.erase(oldest);
}

SoundMixer::Samples* SoundMixer::ReadySamples(const File& file) {
  auto [entry, isNew] = samples_.try_emplace(file);
  if (isNew) Decode(file);
  entry->second.lastUse = ++uses_;
  return entry->second.isReady ? &entry->second : nullptr;
}

void SoundMixer::Decode(const File& file) {
  auto sound = std::make_shared<SoundSamples>();
  App::OnWorker([file, sound] { *sound = ReadSamples(*file); },
                [self = self_, file, sound] {
                  if (!*self) return;
                  Samples& samples = (*self)->samples_[file];
                  samples.isReady = true;
                  if (sound->samples.empty()) return;
                  samples.size = sound->samples.size() * sizeof(int16_t);
                  (*self)->samplesSize_ += samples.size;
                  alGenBuffers(1, &samples.buffer);
                  alBufferData(samples.buffer, sound->channels == 2 ? AL_FORMAT_STEREO16 : AL_FORMAT_MONO16,
                               sound->samples.data(), static_cast<ALsizei>(samples.size), sound->rate);
                });
}

void SoundMixer::Mix(float* stereo, int frames) {
  std::fill_n(stereo, 2 * frames, 0.0f);
  if (context_) alcRenderSamplesSOFT(device_, stereo, frames);
  std::scoped_lock lock(streamsMutex_, heardMutex_);
  for (auto& [stream, volume] : streams_) stream->MixInto({stereo, 2 * static_cast<size_t>(frames)}, volume);
  for (int i = 0; i < frames; ++i) {
    heard_[heardAt_] = stereo[2 * i];
    heardAt_ = (heardAt_ + 1) % heard_.size();
  }
}

void SoundMixer::MixByHand(double seconds) {
  owed_ += seconds * kRate;
  float block[2 * 1024];
  while (owed_ >= 1) {
    int frames = static_cast<int>(std::min(owed_, 1024.0));
    Mix(block, frames);
    owed_ -= frames;
  }
}

// Of the newest samples, under a Hamming window: 1 is a full-scale sine in the middle of its band.
std::vector<float> SoundMixer::Spectrum(int bands) {
  size_t count = std::min<size_t>(2 * static_cast<size_t>(std::max(bands, 0)), heard_.size());
  std::vector<float> samples(count), loudness(static_cast<size_t>(std::max(bands, 0)));
  float windowSum = 0;
  {
    std::lock_guard lock(heardMutex_);
    for (size_t i = 0; i < count; ++i) {
      float window = 0.54f - 0.46f * std::cos(2 * kPi * static_cast<float>(i) / static_cast<float>(count - 1));
      samples[i] = window * heard_[(heardAt_ + heard_.size() - count + i) % heard_.size()];
      windowSum += window;
    }
  }
  for (size_t band = 0; band < count / 2; ++band) {
    double factor = 2 * std::cos(2 * M_PI * static_cast<double>(band) / static_cast<double>(count));
    double last = 0, before = 0;
    for (float sample : samples) before = std::exchange(last, sample + factor * last - before);
    double power = last * last + before * before - factor * last * before;
    loudness[band] = static_cast<float>(2 * std::sqrt(std::max(power, 0.0)) / windowSum);
  }
  return loudness;
}

}  // namespace lumo
