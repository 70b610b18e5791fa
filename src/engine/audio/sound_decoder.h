#pragma once

#include <cstdint>
#include <memory>
#include <span>
#include <string>
#include <vector>

namespace lumo {

// WAV, Ogg, FLAC and MPEG audio, decoded as it is asked for.
class SoundDecoder {
 public:
  explicit SoundDecoder(std::string file);  // its bytes
  ~SoundDecoder();

  int64_t Frames() const;  // none when it can't be read
  int Rate() const;
  int Channels() const;
  size_t Size() const;  // bytes that it keeps

  int64_t Read(int64_t from, std::span<int16_t> samples);  // channels interleaved; how many frames there were
  int16_t Sample(int64_t frame, int channel);              // cheap for one near the last

 private:
  struct Piece {
    int64_t first = -1;
    std::vector<int16_t> samples;
  };
  Piece& PieceWith(int64_t frame);

  struct File;
  std::unique_ptr<File> file_;
  int64_t at_ = 0;
  Piece pieces_[2];  // whoever draws a curve through the samples looks across a border, and from the end to the start
  int newest_ = 0;
};

struct SoundSamples {
  int rate = 0, channels = 0;             // 0 when it can't be read
  std::vector<int16_t> samples;           // channels interleaved
  std::shared_ptr<SoundDecoder> decoder;  // of a long sound, in place of its samples: they would take megabytes

  static SoundSamples From(SoundDecoder& decoder);  // all of them
};

}  // namespace lumo
