#include "engine/draw/texture_array.h"

#include <GLES3/gl3.h>

#include <algorithm>
#include <utility>

#include "engine/window/display.h"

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

bool TextureArray::Upload(PagePacker::Spot spot, const Picture& picture, Progress& progress, size_t& slice) {
  glBindTexture(GL_TEXTURE_2D_ARRAY, id_);
  for (auto& [level, row] = progress; level < Levels(); ++level, row = 0) {
    const size_t rowBytes = static_cast<size_t>(picture.Width(level)) * 4;
    const int rows = static_cast<int>(std::min<size_t>(slice / rowBytes + 1, picture.Height(level) - row));
    glTexSubImage3D(GL_TEXTURE_2D_ARRAY, level, spot.x >> level, (spot.y >> level) + row, 0, picture.Width(level), rows,
                    1, GL_RGBA, GL_UNSIGNED_BYTE, picture.Bytes(level) + static_cast<size_t>(row) * rowBytes);
    slice -= std::min(slice, rowBytes * static_cast<size_t>(rows));
    row += rows;
    if (row < picture.Height(level)) return false;
  }
  return true;
}

}  // namespace lumo
