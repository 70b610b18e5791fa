#pragma once

#include "engine/core/math.h"
#include "engine/draw/page_packer.h"
#include "engine/draw/picture.h"

namespace lumo {

// Pixels on the graphics card, in the form that all shaders read.
class TextureArray {
 public:
  TextureArray(int width, int height, int mostLevels = Picture::kLevels);
  ~TextureArray();
  TextureArray(const TextureArray&) = delete;
  TextureArray& operator=(const TextureArray&) = delete;

  void SetLayers(int count);  // another number begins empty
  struct Progress {
    int level = 0, row = 0;
  };
  // Goes on where it stopped, for as many bytes as the slice has left. Returns whether all of it is there.
  bool Upload(PagePacker::Spot spot, const Picture& picture, Progress& progress, size_t& slice);

  unsigned Id() const { return id_; }
  Vec2 Size() const { return {static_cast<float>(width_), static_cast<float>(height_)}; }

 private:
  int Levels() const;

  int width_, height_, mostLevels_, layers_ = 0;
  unsigned id_ = 0;
};

}  // namespace lumo
