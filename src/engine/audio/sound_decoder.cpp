/*
 * Decodes a sound file held in memory, through libsndfile and a set of callbacks that act as its
 * file. Read takes a run of frames from any place; Sample serves single ones out of two cached
 * pieces, and From uses Read to unpack the whole sound. All of them move the same position in the
 * file, so calls on one decoder must not overlap. Without a usable handle there are 0 frames,
 * which callers must check before they read.
 */
#include "engine/audio/sound_decoder.h"

#include <sndfile.h>

#include <algorithm>
#include <cstring>

namespace lumo {

namespace {

struct Bytes {
  std::string all;
  sf_count_t at = 0;
};

sf_count_t Size(void* context) { return static_cast<sf_count_t>(static_cast<Bytes*>(context)->all.size()); }
sf_count_t Tell(void* context) { return static_cast<Bytes*>(context)->at; }
sf_count_t Seek(sf_count_t offset, int from, void* context) {
  auto* bytes = static_cast<Bytes*>(context);
  // Any other origin counts from the start, and the result is held within the file.
  sf_count_t start = from == SEEK_CUR ? bytes->at : from == SEEK_END ? Size(context) : 0;
  return bytes->at = std::clamp<sf_count_t>(start + offset, 0, Size(context));
}
sf_count_t Read(void* to, sf_count_t count, void* context) {
  auto* bytes = static_cast<Bytes*>(context);
  // Near the end only what is left is copied, and at the end 0 tells the library that there is no
  // more.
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
  // The table may be local because the library copies it; the bytes are kept by address and must
  // stay where they are.
  SF_VIRTUAL_IO access{Size, Seek, Read, Write, Tell};
  SoundHandle file(sf_open_virtual(&access, SFM_READ, &info, &bytes));
  bool isUsable = file && info.samplerate > 0 && info.frames > 0 && (info.channels == 1 || info.channels == 2);
  return isUsable ? std::move(file) : nullptr;
}

}  // namespace

struct SoundDecoder::File {
  Bytes bytes;
  SF_INFO info{};
  // Declared last, as it needs the two above when it is made, and is closed before they go.
  SoundHandle handle = Open(bytes, info);
};

SoundDecoder::SoundDecoder(std::string file) : file_(new File{.bytes = {std::move(file)}}) {
  // Loud peaks of formats that decode to floating point are then clipped, where they would else
  // wrap around.
  if (file_->handle) sf_command(file_->handle.get(), SFC_SET_CLIPPING, nullptr, SF_TRUE);
}
SoundDecoder::~SoundDecoder() = default;

int64_t SoundDecoder::Frames() const { return file_->handle ? file_->info.frames : 0; }
int SoundDecoder::Rate() const { return file_->info.samplerate; }
int SoundDecoder::Channels() const { return file_->info.channels; }
size_t SoundDecoder::Size() const { return file_->bytes.all.size(); }

int64_t SoundDecoder::Read(int64_t from, std::span<int16_t> samples) {
  SNDFILE* file = file_->handle.get();
  // Reading on from the last place needs no seek. A failed one gives -1, which no valid place
  // equals, so the next call seeks again.
  if (at_ != from) at_ = sf_seek(file, from, SEEK_SET);
  if (at_ != from) return 0;
  const int64_t read = sf_readf_short(file, samples.data(), std::ssize(samples) / Channels());
  at_ += read;
  return read;
}

int16_t SoundDecoder::Sample(int64_t frame, int channel) {
  const Piece& piece = PieceWith(frame);
  return piece.samples[static_cast<size_t>((frame - piece.first) * Channels() + channel)];
}

SoundDecoder::Piece& SoundDecoder::PieceWith(int64_t frame) {
  constexpr int64_t kPiece = 4096;
  // Frame 5000 lies in the piece that begins at 4096, at offset 904.
  const int64_t first = frame - frame % kPiece;
  for (Piece& piece : pieces_)
    if (piece.first == first) return piece;
  // The piece filled longer ago is replaced, so going back and forth over one border decodes
  // nothing twice.
  newest_ = 1 - newest_;
  Piece& piece = pieces_[newest_];
  piece.first = first;
  // Zeros first: where the file gives fewer frames than a piece holds, the rest is silence.
  piece.samples.assign(static_cast<size_t>(kPiece * Channels()), 0);
  Read(first, piece.samples);
  return piece;
}

SoundSamples SoundSamples::From(SoundDecoder& decoder) {
  SoundSamples all;
  if (decoder.Frames() == 0) return all;
  const int channels = decoder.Channels();
  constexpr int64_t kBlock = 1 << 15;  // in blocks: a damaged file may promise any length
  // Room for a minute at most is set aside at first; a longer sound grows block by block.
  const int64_t promised = std::min<int64_t>(decoder.Frames(), 60 * decoder.Rate());
  all.samples.reserve(static_cast<size_t>((promised + kBlock) * channels));
  // A block that isn't full ends it: 70000 frames come as 32768, 32768 and 4464.
  int64_t read = kBlock;
  for (int64_t at = 0; read == kBlock; at += read) {
    const auto start = static_cast<size_t>(at * channels);
    all.samples.resize(start + static_cast<size_t>(kBlock * channels));
    read = decoder.Read(at, std::span(all.samples).subspan(start));
    all.samples.resize(start + static_cast<size_t>(read * channels));
  }
  // The rate is still 0 here, which tells the caller that nothing could be read.
  if (all.samples.empty()) return all;
  all.rate = decoder.Rate();
  all.channels = channels;
  return all;
}

}  // namespace lumo
