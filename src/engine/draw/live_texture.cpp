/*
 * Makes a texture with an array of one layer to itself, and overwrites its pixels in place on
 * request. Both functions work on the current GL context.
 */
#include "engine/draw/live_texture.h"

#include <GLES3/gl3.h>

#include "engine/draw/texture_store.h"

namespace lumo {

std::unique_ptr<Texture> MakeLiveTexture(int width, int height) {
  auto texture = std::make_unique<Texture>();
  texture->width = width;
  texture->height = height;
  TextureBackend& backend = *texture->backend;
  backend.spot = {0, 0, 0};
  backend.own = std::make_unique<TextureArray>(width, height);
  backend.array = backend.own.get();
  backend.array->SetLayers(1);
  glBindTexture(GL_TEXTURE_2D_ARRAY, backend.array->Id());
  glTexParameteri(GL_TEXTURE_2D_ARRAY, GL_TEXTURE_MIN_FILTER, GL_LINEAR);
  return texture;
}

void ReplacePixels(Texture& live, const uint8_t* rgba, int rowPixels) {
  glBindTexture(GL_TEXTURE_2D_ARRAY, live.backend->array->Id());
  // Counted in pixels, not bytes: with a width of 100 and rows 128 apart, 28 pixels are skipped
  // after each row.
  glPixelStorei(GL_UNPACK_ROW_LENGTH, rowPixels);
  glTexSubImage3D(GL_TEXTURE_2D_ARRAY, 0, 0, 0, 0, live.width, live.height, 1, GL_RGBA, GL_UNSIGNED_BYTE, rgba);
  // The setting belongs to the context and would skew later uploads.
  glPixelStorei(GL_UNPACK_ROW_LENGTH, 0);
}

}  // namespace lumo
