#include "engine/draw/picture_reader.h"

#include "engine/assets/assets.h"
#include "engine/draw/texture_store.h"

namespace lumo {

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
  const auto& [file, x, y, width, height] = source_;
  const Pixels pixels = Pixels::Decode(Assets::ReadFile(file));
  if (x + width > pixels.width || y + height > pixels.height)
    throw std::runtime_error("it is smaller than the list of pictures says");
  picture =
      std::make_unique<Picture>(width, height, pixels.At(x, y), pixels.rowBytes, TextureStore::FitsPage(width, height));
}

}  // namespace lumo
