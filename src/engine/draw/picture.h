#pragma once

#include <algorithm>
#include <array>
#include <cstdint>
#include <cstdlib>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/math.h"

namespace lumo {

// What a PNG, JPEG or WebP file shows: four bytes a pixel, red first, top row first, plain alpha.
struct Pixels {
  int width = 0, height = 0;
  size_t rowBytes = 0;
  std::shared_ptr<const uint8_t> bytes;

  static Pixels Decode(std::string_view file);  // throws std::runtime_error with the reason
  static Pixels From(int width, int height, std::vector<uint8_t> rgba);
  // The bytes of a file; they throw like Decode, and may run on a worker.
  std::string ToPng() const;
  std::string ToJpeg(int quality = 75) const;

  void AppendTo(std::vector<uint8_t>& rgba) const;  // for who takes a large picture in strips
  Color ColorAt(int x, int y) const;                // from the top left; throws outside
  const uint8_t* At(int x, int y) const {
    return bytes.get() + static_cast<size_t>(y) * rowBytes + static_cast<size_t>(x) * 4;
  }
};

// A picture as the graphics card gets it: premultiplied, with smaller versions, each half as large as the one before.
// A border repeats its outermost pixels, so that smoothing at its edge never mixes in what lies beside it.
class Picture {
 public:
  static constexpr int kLevels = 4;
  static constexpr int kBorder = 1 << (kLevels - 1);  // a pixel of the smallest version

  explicit Picture(const Pixels& pixels);
  // A part of a WebP file, read into the very bytes that go to the card: what is slow about large pictures is the
  // memory that they take. Throws std::runtime_error with the reason.
  Picture(std::string_view webp, int x, int y, int width, int height);

  int Border() const { return border_; }
  // With the border.
  int Width(int level = 0) const { return std::max(1, width_ >> level); }
  int Height(int level = 0) const { return std::max(1, height_ >> level); }
  const uint8_t* Bytes(int level) const { return levels_[level].get(); }

 private:
  Picture(int width, int height);
  size_t RowBytes() const { return static_cast<size_t>(width_) * 4; }
  uint8_t* Row(int y) {
    return &levels_[0][static_cast<size_t>(y + border_) * RowBytes() + static_cast<size_t>(border_) * 4];
  }
  void Finish();
  void FillBorder();
  void Shrink(int level);

  struct Free {
    void operator()(uint8_t* bytes) const { std::free(bytes); }
  };
  int border_, width_, height_;
  std::array<std::unique_ptr<uint8_t[], Free>, kLevels> levels_;
};

}  // namespace lumo
