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
  const bool hasBorder = TextureStore::FitsPage(width, height);
  picture = std::make_unique<Picture>(Assets::ReadFile(file), x, y, width, height, hasBorder);
}

}  // namespace lumo
