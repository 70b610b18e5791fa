#include "engine/draw/picture_reader.h"

#include "engine/assets/assets.h"
#include "engine/draw/texture_store.h"

namespace lumo {

// Each pixel becomes the mean of four; a clear one gives nothing to the colour.
static Pixels Halve(const uint8_t* from, size_t rowBytes, int width, int height) {
  const int halfWidth = (width + 1) / 2, halfHeight = (height + 1) / 2;
  std::vector<uint8_t> half(static_cast<size_t>(halfWidth * halfHeight) * 4);
  uint8_t* to = half.data();
  for (int y = 0; y < height; y += 2) {
    const size_t down = y + 1 < height ? rowBytes : 0;
    for (int x = 0; x < width; x += 2, to += 4) {
      const uint8_t* a = from + static_cast<size_t>(y) * rowBytes + static_cast<size_t>(x) * 4;
      const uint8_t *b = x + 1 < width ? a + 4 : a, *c = a + down, *d = b + down;
      const int alpha = a[3] + b[3] + c[3] + d[3];
      for (int i = 0; i < 3 && alpha > 0; ++i)
        to[i] = static_cast<uint8_t>((a[i] * a[3] + b[i] * b[3] + c[i] * c[3] + d[i] * d[3] + alpha / 2) / alpha);
      to[3] = static_cast<uint8_t>((alpha + 2) / 4);
    }
  }
  return Pixels::From(halfWidth, halfHeight, std::move(half));
}

void PictureReader::Read() {
  std::call_once(once_, [this] {
    try {
      Decode();
    } catch (const std::exception& problem) {
      error = "the picture " + source_.file + " can't be read: " + problem.what();
    }
  });
}

void PictureReader::Decode() {
  auto [file, x, y, width, height, isHalved] = source_;
  Pixels pixels = Pixels::Decode(Assets::ReadFile(file));
  if (x + width > pixels.width || y + height > pixels.height)
    throw std::runtime_error("it is smaller than the list of pictures says");
  if (isHalved) {
    pixels = Halve(pixels.At(x, y), pixels.rowBytes, width, height);  // the large one is freed before more is made
    x = y = 0;
    width = pixels.width;
    height = pixels.height;
  }
  picture =
      std::make_unique<Picture>(width, height, pixels.At(x, y), pixels.rowBytes, TextureStore::FitsPage(width, height));
}

}  // namespace lumo
