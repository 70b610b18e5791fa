#include "engine/draw/picture_reader.h"

#include "engine/assets/assets.h"
#include "engine/draw/loading_context.h"
#include "engine/draw/texture_store.h"

namespace lumo {

void PictureReader::Read() {
  std::call_once(once_, [this] { Decode(); });
}

void PictureReader::ReadOntoCard() {
  std::call_once(once_, [this] {
    Decode();
    if (picture && !TextureStore::FitsPage(source_.width, source_.height)) HandOver();
  });
}

void PictureReader::Decode() {
  const auto& [file, x, y, width, height] = source_;
  const bool hasBorder = TextureStore::NeedsBorder(width, height);
  try {
    picture = std::make_unique<Picture>(Assets::ReadFile(file), x, y, width, height, hasBorder);
    if (!TextureStore::FitsPage(width, height)) parts = SeenPartsOf(*picture);
  } catch (const std::exception& problem) {
    error = "the picture " + file + " can't be read: " + problem.what();
  }
}

void PictureReader::HandOver() {
  auto texture = std::make_unique<TextureArray>(picture->Width(), picture->Height());
  const bool isOnCard = LoadingContext::Run([&] {
    texture->SetLayers(1);
    texture->Upload({0, 0, 0}, *picture);
  });
  if (!isOnCard) return;
  onCard = std::move(texture);
  picture.reset();
}

}  // namespace lumo
