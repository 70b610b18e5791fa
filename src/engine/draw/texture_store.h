#pragma once

#include <future>
#include <memory>
#include <string>
#include <vector>

#include "engine/draw/picture.h"

namespace lumo {

class Texture;

// Pictures of one size on the graphics card, one to a layer, so that one draw call can show them all.
class TextureArray {
 public:
  TextureArray(int width, int height);
  ~TextureArray();
  TextureArray(const TextureArray&) = delete;
  TextureArray& operator=(const TextureArray&) = delete;

  int TakeLayer();
  void FreeLayer(int layer);
  void Upload(int layer, const Picture& picture, int x, int y, int width, int height);
  unsigned Id() const { return id_; }
  int Width() const { return width_; }
  int Height() const { return height_; }

 private:
  int Levels() const;
  void Grow(int layers);
  void CopyLayersTo(unsigned other) const;

  int width_, height_;
  unsigned id_ = 0;
  int layersThere_ = 0;
  std::vector<bool> taken_;
};

// Where a texture's pixels are on their way from its file to the graphics card.
struct TextureBackend {
  std::string file;  // read and decoded when first drawn; empty for pictures made by code
  bool isPage = false;  // shares an array with the other pages
  Picture picture;      // made by code: kept, since parts of it may change
  int changedLeft = 0, changedTop = 0, changedRight = 0, changedBottom = 0;  // not yet on the card

  std::future<Picture> decoded;
  std::shared_ptr<TextureArray> array;
  int layer = -1;

  ~TextureBackend();
  void MarkChanged(int x, int y, int width, int height);
  bool HasChanged() const { return changedRight > changedLeft; }
};

// All textures of the running app. There is none while the app doesn't draw.
class TextureStore {
 public:
  static constexpr int kPageSize = 1024;

  TextureStore();
  ~TextureStore();
  static TextureStore* Get();

  struct Place {
    const TextureArray* array;
    int layer;
    float scaleX, scaleY;  // from the texture's uv to the layer's
  };
  // Known at once; the pixels follow with Upload, decoded side by side meanwhile.
  Place Find(const Texture& texture);
  void Upload();

 private:
  void GivePlace(const Texture& texture, TextureBackend& backend);

  std::shared_ptr<TextureArray> pages_;
  std::vector<TextureBackend*> waiting_;  // for pixels, in this frame
};

}  // namespace lumo
