/*
 * Decodes a picture file into a Picture through a WorkerResult and turns it into a sprite; a file
 * that can't be read or decoded ends as null, and so does MakeSprite.
 */
#include "engine/draw/saved_picture.h"

#include "engine/core/log.h"
#include "engine/storage/files.h"

namespace lumo {

SavedPicture::SavedPicture(const std::string& path)
    : read_([path]() -> std::unique_ptr<Picture> {
        std::string bytes;
        if (!Files::Read(path, bytes)) return nullptr;
        try {
          return std::make_unique<Picture>(Pixels::Decode(bytes));
        } catch (const std::runtime_error& error) {
          Log::Error("the picture " + path + " can't be read: " + error.what());
          return nullptr;
        }
      }) {}

Ref<Sprite> SavedPicture::MakeSprite(float rim) const {
  if (!read_.Value()) return nullptr;
  // Moved out, so a second call finds null. A rim of 2 leaves 96 by 56 of 100 by 60.
  const Ref<Texture> texture = Texture::From(std::move(read_.Value()));
  const Vec2 size{static_cast<float>(texture->width), static_cast<float>(texture->height)};
  return Sprite::Create(texture, Rect::Around(size / 2, size - 2 * Vec2{rim, rim}));
}

}  // namespace lumo
