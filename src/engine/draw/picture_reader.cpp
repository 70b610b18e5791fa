/*
 * Decodes a picture under call_once, so later callers find it ready and simultaneous ones wait.
 * isDone_ is set after Decode(), so whoever sees it true finds the results complete.
 */
#include "engine/draw/picture_reader.h"

#include "engine/assets/assets.h"
#include "engine/draw/card_places.h"

namespace lumo {

void PictureReader::Read() {
  std::call_once(once_, [this] {
    Decode();
    isDone_ = true;
  });
}

void PictureReader::Decode() {
  const auto& [file, x, y, width, height] = source_;
  try {
    picture = std::make_unique<Picture>(Assets::ReadFile(file), x, y, width, height);
    if (!FitsPage(width, height)) parts = SeenPartsOf(*picture);
  } catch (const std::exception& problem) {
    error = "the picture " + file + " can't be read: " + problem.what();
    // A clear picture of the same size stands in for it.
    std::vector<uint8_t> clear(static_cast<size_t>(width) * static_cast<size_t>(height) * 4);
    picture = std::make_unique<Picture>(Pixels::From(width, height, std::move(clear)));
  }
}

}  // namespace lumo
