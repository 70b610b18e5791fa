#include "engine/draw/picture.h"

#include <SDL2/SDL_image.h>

#include <algorithm>
#include <memory>
#include <stdexcept>

namespace lumo {

using Surface = std::unique_ptr<SDL_Surface, decltype(&SDL_FreeSurface)>;

Picture::Picture(int width, int height) : width_(width), height_(height) {
  for (int level = 0; level < kLevels; ++level) levels_[level].resize(static_cast<size_t>(Width(level) * Height(level)) * 4);
}

Picture Picture::Decode(std::string_view file) {
  SDL_RWops* reader = SDL_RWFromConstMem(file.data(), static_cast<int>(file.size()));
  Surface decoded(reader ? IMG_Load_RW(reader, 1) : nullptr, SDL_FreeSurface);
  if (!decoded) throw std::runtime_error(IMG_GetError());
  Surface plain(SDL_ConvertSurfaceFormat(decoded.get(), SDL_PIXELFORMAT_RGBA32, 0), SDL_FreeSurface);
  if (!plain) throw std::runtime_error(SDL_GetError());
  Picture picture(plain->w, plain->h);
  picture.Write(0, 0, plain->w, plain->h, static_cast<const uint8_t*>(plain->pixels));
  return picture;
}

void Picture::Write(int x, int y, int partWidth, int partHeight, const uint8_t* rgba) {
  for (int row = 0; row < partHeight; ++row) {
    uint8_t* to = &levels_[0][static_cast<size_t>((y + row) * width_ + x) * 4];
    for (int column = 0; column < partWidth; ++column, to += 4, rgba += 4) {
      unsigned alpha = rgba[3];
      for (int i = 0; i < 3; ++i) to[i] = static_cast<uint8_t>((rgba[i] * alpha + 127) / 255);
      to[3] = rgba[3];
    }
  }
  for (int level = 1; level < kLevels; ++level) Shrink(level, x, y, partWidth, partHeight);
}

// Each pixel becomes the mean of four of the level before; the part is given in pixels of the first level.
void Picture::Shrink(int level, int x, int y, int partWidth, int partHeight) {
  const int fromWidth = Width(level - 1), fromHeight = Height(level - 1), width = Width(level);
  const uint8_t* from = levels_[level - 1].data();
  const int endX = std::min(width, ((x + partWidth - 1) >> level) + 1);
  const int endY = std::min(Height(level), ((y + partHeight - 1) >> level) + 1);
  for (int row = y >> level; row < endY; ++row) {
    const uint8_t* upper = from + static_cast<size_t>(2 * row * fromWidth) * 4;
    const uint8_t* lower = 2 * row + 1 < fromHeight ? upper + static_cast<size_t>(fromWidth) * 4 : upper;
    uint8_t* to = &levels_[level][static_cast<size_t>(row * width) * 4];
    for (int column = x >> level; column < endX; ++column) {
      const int left = 8 * column, right = 2 * column + 1 < fromWidth ? left + 4 : left;
      for (int i = 0; i < 4; ++i) {
        to[4 * column + i] = static_cast<uint8_t>((upper[left + i] + upper[right + i] + lower[left + i] + lower[right + i] + 2) / 4);
      }
    }
  }
}

}  // namespace lumo
