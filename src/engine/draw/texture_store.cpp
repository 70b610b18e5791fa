#include "engine/draw/texture_store.h"

#include <GLES3/gl3.h>

#include "engine/core/log.h"
#include "engine/draw/sprite.h"

namespace lumo {

static TextureStore* store = nullptr;

TextureArray::TextureArray(int width, int height) : width_(width), height_(height) {}

TextureArray::~TextureArray() {
  if (id_ && store) glDeleteTextures(1, &id_);
}

int TextureArray::Levels() const {
  int levels = 1;
  while (levels < Picture::kLevels && std::max(width_, height_) >> levels > 0) ++levels;
  return levels;
}

int TextureArray::TakeLayer() {
  auto free = std::ranges::find(taken_, false);
  if (free == taken_.end()) free = taken_.insert(free, false);
  *free = true;
  return static_cast<int>(free - taken_.begin());
}

void TextureArray::FreeLayer(int layer) {
  taken_[static_cast<size_t>(layer)] = false;
  if (std::ranges::find(taken_, true) != taken_.end()) return;
  glDeleteTextures(1, &id_);
  id_ = 0;
  layersThere_ = 0;
  taken_.clear();
}

// A few layers at a time: memory counts, and what is there has to be copied.
void TextureArray::Grow(int layers) {
  constexpr int kStep = 4;
  if (layers > 1) layers = (layers + kStep - 1) / kStep * kStep;
  unsigned grown = 0;
  glGenTextures(1, &grown);
  glBindTexture(GL_TEXTURE_2D_ARRAY, grown);
  glTexStorage3D(GL_TEXTURE_2D_ARRAY, Levels(), GL_RGBA8, width_, height_, layers);
  glTexParameteri(GL_TEXTURE_2D_ARRAY, GL_TEXTURE_MIN_FILTER, GL_LINEAR_MIPMAP_NEAREST);
  glTexParameteri(GL_TEXTURE_2D_ARRAY, GL_TEXTURE_MAG_FILTER, GL_LINEAR);
  glTexParameteri(GL_TEXTURE_2D_ARRAY, GL_TEXTURE_WRAP_S, GL_CLAMP_TO_EDGE);
  glTexParameteri(GL_TEXTURE_2D_ARRAY, GL_TEXTURE_WRAP_T, GL_CLAMP_TO_EDGE);
  if (id_) {
    CopyLayersTo(grown);
    glDeleteTextures(1, &id_);
  }
  id_ = grown;
  layersThere_ = layers;
}

void TextureArray::CopyLayersTo(unsigned other) const {
  int before = 0;
  unsigned reader = 0;
  glGetIntegerv(GL_READ_FRAMEBUFFER_BINDING, &before);
  glGenFramebuffers(1, &reader);
  glBindFramebuffer(GL_READ_FRAMEBUFFER, reader);
  glBindTexture(GL_TEXTURE_2D_ARRAY, other);
  for (int layer = 0; layer < layersThere_; ++layer) {
    for (int level = 0; level < Levels(); ++level) {
      glFramebufferTextureLayer(GL_READ_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, id_, level, layer);
      glCopyTexSubImage3D(GL_TEXTURE_2D_ARRAY, level, 0, 0, layer, 0, 0, width_ >> level, height_ >> level);
    }
  }
  glBindFramebuffer(GL_READ_FRAMEBUFFER, static_cast<unsigned>(before));
  glDeleteFramebuffers(1, &reader);
}

void TextureArray::Upload(int layer, const Picture& picture, int x, int y, int width, int height) {
  if (layer >= layersThere_) Grow(static_cast<int>(taken_.size()));
  glBindTexture(GL_TEXTURE_2D_ARRAY, id_);
  for (int level = 0; level < Levels(); ++level) {
    int left = x >> level, top = y >> level;
    int right = std::min({picture.Width(level), width_ >> level, ((x + width - 1) >> level) + 1});
    int bottom = std::min({picture.Height(level), height_ >> level, ((y + height - 1) >> level) + 1});
    if (right <= left || bottom <= top) continue;
    glPixelStorei(GL_UNPACK_ROW_LENGTH, picture.Width(level));
    glTexSubImage3D(GL_TEXTURE_2D_ARRAY, level, left, top, layer, right - left, bottom - top, 1, GL_RGBA,
                    GL_UNSIGNED_BYTE, picture.Pixel(level, left, top));
  }
  glPixelStorei(GL_UNPACK_ROW_LENGTH, 0);
}

TextureBackend::~TextureBackend() {
  if (array && store) array->FreeLayer(layer);
}

void TextureBackend::MarkChanged(int x, int y, int width, int height) {
  bool isFirst = !HasChanged();
  changedLeft = isFirst ? x : std::min(changedLeft, x);
  changedTop = isFirst ? y : std::min(changedTop, y);
  changedRight = std::max(changedRight, x + width);
  changedBottom = std::max(changedBottom, y + height);
}

TextureStore::TextureStore() : pages_(std::make_shared<TextureArray>(kPageSize, kPageSize)) { store = this; }
TextureStore::~TextureStore() {
  pages_.reset();
  store = nullptr;
}
TextureStore* TextureStore::Get() { return store; }

void TextureStore::GivePlace(const Texture& texture, TextureBackend& backend) {
  backend.array = backend.isPage ? pages_ : std::make_shared<TextureArray>(texture.width, texture.height);
  backend.layer = backend.array->TakeLayer();
  if (backend.file.empty()) return;
  backend.decoded = std::async(std::launch::async, [file = backend.file] { return Picture::Decode(Assets::ReadFile(file)); });
  waiting_.push_back(&backend);
}

TextureStore::Place TextureStore::Find(const Texture& texture) {
  TextureBackend& backend = *texture.backend;
  if (!backend.array) GivePlace(texture, backend);
  if (backend.HasChanged() && std::ranges::find(waiting_, &backend) == waiting_.end()) waiting_.push_back(&backend);
  return {backend.array.get(), backend.layer, static_cast<float>(texture.width) / static_cast<float>(backend.array->Width()),
          static_cast<float>(texture.height) / static_cast<float>(backend.array->Height())};
}

void TextureStore::Upload() {
  for (TextureBackend* backend : waiting_) {
    if (backend->decoded.valid()) {
      try {
        Picture picture = backend->decoded.get();
        backend->array->Upload(backend->layer, picture, 0, 0, picture.Width(), picture.Height());
      } catch (const std::exception& error) {
        Log::Error("the picture " + backend->file + " can't be read: " + error.what());
      }
    } else {
      backend->array->Upload(backend->layer, backend->picture, backend->changedLeft, backend->changedTop,
                             backend->changedRight - backend->changedLeft, backend->changedBottom - backend->changedTop);
      backend->changedLeft = backend->changedTop = backend->changedRight = backend->changedBottom = 0;
    }
  }
  waiting_.clear();
}

}  // namespace lumo
