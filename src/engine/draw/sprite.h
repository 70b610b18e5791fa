#pragma once

#include <memory>
#include <vector>

#include "engine/assets/assets.h"

namespace lumo {

struct TextureBackend;

class Texture : public Asset {
 public:
  Texture();
  ~Texture() override;
  // Four bytes a pixel, red first, top row first, plain (not premultiplied) alpha.
  static Ref<Texture> FromPixels(int width, int height, const std::vector<uint8_t>& rgba, std::string name = "");
  // Replaces a part, counted from the top left; bytes as above. What was drawn this frame may already show it.
  void SetPixels(int x, int y, int partWidth, int partHeight, const std::vector<uint8_t>& rgba);

  int width = 0, height = 0;
  std::unique_ptr<TextureBackend> backend;
};

// A picture, or a part of one. Its name is the one code and scenes use.
class Sprite : public Asset {
 public:
  // From a file's bytes or a texture made by code.
  static Ref<Sprite> Create(const Ref<Texture>& texture, Rect pixels, Vec2 pivot = {0.5f, 0.5f}, float pixelsPerUnit = 100);

  Ref<Texture> texture;
  Rect pixels;             // from the texture's top left
  Vec2 trimOffset;         // where the drawn part starts inside the full picture, in pixels from its lower left
  Vec2 fullSize;           // of the picture before trimming, in pixels
  Vec2 pivot{0.5f, 0.5f};  // 0 to 1 from the lower left
  float left = 0, bottom = 0, right = 0, top = 0;  // nine-slice borders, pixels
  float pixelsPerUnit = 100;

  Vec2 Size() const { return fullSize / pixelsPerUnit; }  // world units
};

}  // namespace lumo
