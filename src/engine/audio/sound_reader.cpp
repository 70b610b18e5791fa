/*
 * Reads a whole sound, or just its length, from bytes in memory, in a single call that keeps
 * nothing open. Both functions wrap the bytes in a reader, let libsndfile open it through
 * callbacks, and return false when that fails or the sound is neither mono nor stereo. Samples
 * come out as 16-bit values with the channels interleaved.
 */
#include "engine/audio/sound_reader.h"

#include <sndfile.h>

#include <algorithm>
#include <cstring>
#include <memory>

namespace lumo {

namespace {

struct Bytes {
  // Only a reference, so the caller's string must outlive the reader.
  const std::string& all;
  sf_count_t at = 0;
};

sf_count_t Size(void* context) { return static_cast<sf_count_t>(static_cast<Bytes*>(context)->all.size()); }
sf_count_t Tell(void* context) { return static_cast<Bytes*>(context)->at; }
sf_count_t Seek(sf_count_t offset, int from, void* context) {
  auto* bytes = static_cast<Bytes*>(context);
  sf_count_t start = from == SEEK_CUR ? bytes->at : from == SEEK_END ? Size(context) : 0;
  return bytes->at = std::clamp<sf_count_t>(start + offset, 0, Size(context));
}
sf_count_t Read(void* to, sf_count_t count, void* context) {
  auto* bytes = static_cast<Bytes*>(context);
  count = std::min(count, Size(context) - bytes->at);
  std::memcpy(to, bytes->all.data() + bytes->at, static_cast<size_t>(count));
  bytes->at += count;
  return count;
}
sf_count_t Write(const void*, sf_count_t, void*) { return 0; }

struct Closer {
  void operator()(SNDFILE* file) const { sf_close(file); }
};
using SoundHandle = std::unique_ptr<SNDFILE, Closer>;

SoundHandle Open(Bytes& bytes, SF_INFO& info) {
  SF_VIRTUAL_IO access{Size, Seek, Read, Write, Tell};
  SoundHandle file(sf_open_virtual(&access, SFM_READ, &info, &bytes));
  bool isUsable = file && info.samplerate > 0 && info.frames > 0 && (info.channels == 1 || info.channels == 2);
  return isUsable ? std::move(file) : nullptr;
}

}  // namespace

bool ReadSoundLength(const std::string& bytes, float& seconds) {
  Bytes reader{bytes};
  SF_INFO info{};
  // No samples are decoded, and the handle closes at the end of this condition. On failure the
  // seconds stay as they were.
  if (!Open(reader, info)) return false;
  seconds = static_cast<float>(static_cast<double>(info.frames) / info.samplerate);
  return true;
}

bool ReadSound(const std::string& bytes, SoundSamples& sound) {
  // Declared before the handle, so that it is still there when the handle closes.
  Bytes reader{bytes};
  SF_INFO info{};
  SoundHandle file = Open(reader, info);
  if (!file) return false;
  sf_command(file.get(), SFC_SET_CLIPPING, nullptr, SF_TRUE);
  sound.rate = info.samplerate;
  sound.channels = info.channels;
  constexpr sf_count_t kBlock = 1 << 15;  // in blocks: a damaged file may promise any length
  const auto promised = std::min<sf_count_t>(info.frames, 60 * info.samplerate);
  // The promised length only sets aside room, for a minute at most; what is really read decides
  // the size.
  sound.samples.reserve(static_cast<size_t>((promised + kBlock) * info.channels));
  sf_count_t read = kBlock;
  // A sound of exactly 65536 frames takes a third round, which reads 0 and ends the loop.
  while (read == kBlock) {
    size_t start = sound.samples.size();
    sound.samples.resize(start + static_cast<size_t>(kBlock * info.channels));
    read = sf_readf_short(file.get(), sound.samples.data() + start, kBlock);
    // Cuts off the part of the block that wasn't filled.
    sound.samples.resize(start + static_cast<size_t>(read * info.channels));
  }
  return !sound.samples.empty();
}

}  // namespace lumo
