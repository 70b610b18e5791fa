#include "engine/draw/texture_array.h"

#include <GLES3/gl3.h>

#include <algorithm>
#include <utility>

#include "engine/draw/display.h"

namespace lumo {

TextureArray::TextureArray(int width, int height, int mostLevels)
    : width_(width), height_(height), mostLevels_(mostLevels) {}

TextureArray::~TextureArray() {
  if (Display::Get()) SetLayers(0);
}

int TextureArray::Levels() const {
  int levels = 1;
  while (levels < mostLevels_ && std::max(width_, height_) >> levels > 0) ++levels;
  return levels;
}

void TextureArray::SetLayers(int count) {
  if (count == layers_) return;
  unsigned made = 0;
  if (count > 0) {
    glGenTextures(1, &made);
    glBindTexture(GL_TEXTURE_2D_ARRAY, made);
    glTexStorage3D(GL_TEXTURE_2D_ARRAY, Levels(), GL_RGBA8, width_, height_, count);
    glTexParameteri(GL_TEXTURE_2D_ARRAY, GL_TEXTURE_MIN_FILTER, GL_LINEAR_MIPMAP_NEAREST);
    glTexParameteri(GL_TEXTURE_2D_ARRAY, GL_TEXTURE_MAG_FILTER, GL_LINEAR);
    glTexParameteri(GL_TEXTURE_2D_ARRAY, GL_TEXTURE_WRAP_S, GL_CLAMP_TO_EDGE);
    glTexParameteri(GL_TEXTURE_2D_ARRAY, GL_TEXTURE_WRAP_T, GL_CLAMP_TO_EDGE);
  }
  glDeleteTextures(1, &id_);
  id_ = made;
  layers_ = count;
}

void TextureArray::Upload(PagePacker::Spot spot, const Picture& picture) {
  glBindTexture(GL_TEXTURE_2D_ARRAY, id_);
  for (int level = 0; level < Levels(); ++level) {
    glTexSubImage3D(GL_TEXTURE_2D_ARRAY, level, spot.x >> level, spot.y >> level, 0, picture.Width(level),
                    picture.Height(level), 1, GL_RGBA, GL_UNSIGNED_BYTE, picture.Bytes(level));
  }
}

void TextureArray::TakeFrom(TextureArray& other) {
  std::swap(id_, other.id_);
  std::swap(layers_, other.layers_);
}

}  // namespace lumo
