#pragma once

#include <algorithm>
#include <array>
#include <cstdint>
#include <string_view>
#include <vector>

namespace lumo {

// A picture in memory with its smaller versions, each half as large as the one before: premultiplied, four bytes a
// pixel, top row first. It may be made on any thread.
class Picture {
 public:
  static constexpr int kLevels = 4;

  Picture() = default;
  Picture(int width, int height);  // clear
  // Throws std::runtime_error with the reason.
  static Picture Decode(std::string_view file);

  // Plain alpha.
  void Write(int x, int y, int partWidth, int partHeight, const uint8_t* rgba);

  int Width(int level = 0) const { return std::max(1, width_ >> level); }
  int Height(int level = 0) const { return std::max(1, height_ >> level); }
  const uint8_t* Pixel(int level, int x, int y) const { return &levels_[level][static_cast<size_t>(y * Width(level) + x) * 4]; }

 private:
  void Shrink(int level, int x, int y, int partWidth, int partHeight);

  int width_ = 0, height_ = 0;
  std::array<std::vector<uint8_t>, kLevels> levels_;
};

}  // namespace lumo
