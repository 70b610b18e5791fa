#pragma once

#include <memory>
#include <vector>

#include "engine/assets/assets.h"

namespace lumo {

class Picture;
struct TextureBackend;

// Pixels on the graphics card. Without drawing it has a size and nothing else.
class Texture : public Asset {
 public:
  Texture();
  ~Texture() override;
  // Four bytes a pixel, red first, top row first, plain (not premultiplied) alpha.
  static Ref<Texture> FromPixels(int width, int height, std::vector<uint8_t> rgba, std::string name = "");
  // A PNG, JPEG or WebP file; none when it can't be read.
  static Ref<Texture> FromFile(std::string_view bytes, std::string name = "");

  static Ref<Texture> From(std::unique_ptr<Picture> picture, std::string name = "");

  int width = 0, height = 0;
  mutable int64_t wantedAt = -1;  // frame; see engine/draw/scene_pictures.h
  std::unique_ptr<TextureBackend> backend;
};

// A picture, or a part of one. Its name is the one code and scenes use.
class Sprite : public Asset {
 public:
  static Ref<Sprite> Create(const Ref<Texture>& texture, Rect pixels, Vec2 pivot = {0.5f, 0.5f},
                            float pixelsPerUnit = 100);

  Ref<Texture> texture;
  Rect pixels;                                     // from the texture's top left
  Vec2 pivot{0.5f, 0.5f};                          // 0 to 1 from the lower left
  float left = 0, bottom = 0, right = 0, top = 0;  // nine-slice borders, pixels
  float pixelsPerUnit = 100;

  Vec2 Size() const { return pixels.Size() / pixelsPerUnit; }  // world units
  // The rectangle that it fills around its pivot when it is drawn in that size.
  Rect Area(Vec2 size) const { return {-pivot.x * size.x, -pivot.y * size.y, size.x, size.y}; }
};

}  // namespace lumo
