#include "engine/draw/saved_picture.h"

#include "engine/core/log.h"
#include "engine/draw/texture_store.h"
#include "engine/storage/files.h"

namespace lumo {

SavedPicture::SavedPicture(const std::string& path)
    : read_([path, draws = App::Options().draws]() -> Made {
        std::string bytes;
        if (!Files::Read(path, bytes)) return {};
        try {
          const Pixels pixels = Pixels::Decode(bytes);
          const auto [width, height] = std::pair(pixels.width, pixels.height);
          if (!draws) return {width, height, nullptr};
          const bool hasBorder = NeedsBorder(width, height);
          return {width, height, std::make_unique<Picture>(width, height, pixels.At(0, 0), pixels.rowBytes, hasBorder)};
        } catch (const std::runtime_error& error) {
          Log::Error("the picture " + path + " can't be read: " + error.what());
          return {};
        }
      }) {}

Ref<Sprite> SavedPicture::MakeSprite(float rim) const {
  auto& [width, height, picture] = read_.Value();
  if (width == 0) return nullptr;
  auto made = std::make_unique<Texture>();
  const Ref<Texture> texture = made.get();
  made->width = width;
  made->height = height;
  if (made->backend) made->backend->picture = std::move(picture);
  Assets::Add(std::move(made));
  const Vec2 size{static_cast<float>(width), static_cast<float>(height)};
  return Sprite::Create(texture, Rect::Around(size / 2, size - 2 * Vec2{rim, rim}));
}

}  // namespace lumo
