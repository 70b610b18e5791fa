#include "engine/draw/texture_store.h"

#include <GLES3/gl3.h>

#include <atomic>
#include <optional>
#include <thread>

#include "engine/core/log.h"
#include "engine/draw/sprite.h"

namespace lumo {

static constexpr int kPageSize = 1024;
static TextureStore* store = nullptr;

// ---- layers on the card

TextureArray::TextureArray(int width, int height) : width_(width), height_(height) {}

TextureArray::~TextureArray() {
  if (store) SetLayers(0);
}

int TextureArray::Levels() const {
  int levels = 1;
  while (levels < Picture::kLevels && std::max(width_, height_) >> levels > 0) ++levels;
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
    CopyLayersTo(made, std::min(count, layers_));
  }
  glDeleteTextures(1, &id_);
  id_ = made;
  layers_ = count;
}

void TextureArray::CopyLayersTo(unsigned other, int count) const {
  if (count == 0) return;
  int before = 0;
  unsigned reader = 0;
  glGetIntegerv(GL_READ_FRAMEBUFFER_BINDING, &before);
  glGenFramebuffers(1, &reader);
  glBindFramebuffer(GL_READ_FRAMEBUFFER, reader);
  glBindTexture(GL_TEXTURE_2D_ARRAY, other);
  for (int layer = 0; layer < count; ++layer) {
    for (int level = 0; level < Levels(); ++level) {
      glFramebufferTextureLayer(GL_READ_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, id_, level, layer);
      glCopyTexSubImage3D(GL_TEXTURE_2D_ARRAY, level, 0, 0, layer, 0, 0, width_ >> level, height_ >> level);
    }
  }
  glBindFramebuffer(GL_READ_FRAMEBUFFER, static_cast<unsigned>(before));
  glDeleteFramebuffers(1, &reader);
}

void TextureArray::Upload(PagePacker::Spot spot, const Picture& picture, int x, int y, int width, int height) {
  glBindTexture(GL_TEXTURE_2D_ARRAY, id_);
  for (int level = 0; level < Levels(); ++level) {
    const int left = x >> level, top = y >> level;
    const int right = std::min(picture.Width(level), ((x + width - 1) >> level) + 1);
    const int bottom = std::min(picture.Height(level), ((y + height - 1) >> level) + 1);
    if (right <= left || bottom <= top) continue;
    glPixelStorei(GL_UNPACK_ROW_LENGTH, picture.Width(level));
    glTexSubImage3D(GL_TEXTURE_2D_ARRAY, level, (spot.x >> level) + left, (spot.y >> level) + top, spot.page,
                    right - left, bottom - top, 1, GL_RGBA, GL_UNSIGNED_BYTE, picture.At(level, left, top));
  }
  glPixelStorei(GL_UNPACK_ROW_LENGTH, 0);
}

// ---- one texture

TextureBackend::~TextureBackend() {
  if (array && store) store->Free(*this);
}

void TextureBackend::Change(int x, int y, int width, int height, const uint8_t* rgba, size_t rowBytes) {
  picture->Write(x, y, width, height, rgba, rowBytes);
  if (picture->HasBorder()) {
    x = y = 0;
    width = picture->Width();
    height = picture->Height();
  }
  const bool isFirst = !HasChanged();
  changedLeft = isFirst ? x : std::min(changedLeft, x);
  changedTop = isFirst ? y : std::min(changedTop, y);
  changedRight = std::max(changedRight, x + width);
  changedBottom = std::max(changedBottom, y + height);
}

// ---- all of them

TextureStore::TextureStore() : pages_(kPageSize, kPageSize), packer_(kPageSize) { store = this; }
TextureStore::~TextureStore() {
  pages_.SetLayers(0);
  store = nullptr;
}
TextureStore* TextureStore::Get() { return store; }

static bool FillsPage(int width, int height) { return width == kPageSize && height == kPageSize; }
static bool FitsPage(int width, int height) { return std::max(width, height) + 2 * Picture::kBorder <= kPageSize; }

bool TextureStore::NeedsBorder(int width, int height) { return FitsPage(width, height); }

void TextureStore::GivePlace(const Texture& texture) {
  TextureBackend& backend = *texture.backend;
  if (FillsPage(texture.width, texture.height)) {
    backend.spot = packer_.Take(kPageSize, kPageSize);
  } else if (FitsPage(texture.width, texture.height)) {
    auto roundUp = [](int size) { return (size + 3 * Picture::kBorder - 1) / Picture::kBorder * Picture::kBorder; };
    backend.spot = packer_.Take(roundUp(texture.width), roundUp(texture.height));
  } else {
    backend.own = std::make_unique<TextureArray>(texture.width, texture.height);
    backend.spot = {0, 0, 0};
  }
  backend.array = backend.own ? backend.own.get() : &pages_;
  if (!backend.file.empty()) fromFiles_.push_back(&texture);
}

void TextureStore::Free(TextureBackend& backend) {
  if (!backend.own) packer_.Free(backend.spot);
}

TextureStore::Place TextureStore::Find(const Texture& texture) {
  TextureBackend& backend = *texture.backend;
  if (!backend.array) GivePlace(texture);
  if (backend.HasChanged() && std::ranges::find(changed_, &backend) == changed_.end()) changed_.push_back(&backend);
  const Vec2 page = backend.array->Size();
  const int border = NeedsBorder(texture.width, texture.height) ? Picture::kBorder : 0;
  return {
      backend.array, backend.spot.page,
      Vec2{static_cast<float>(backend.spot.x + border) / page.x, static_cast<float>(backend.spot.y + border) / page.y},
      Vec2{static_cast<float>(texture.width) / page.x, static_cast<float>(texture.height) / page.y}};
}

void TextureStore::Upload() {
  // More at a time than needed, since what is there has to be copied; fewer only when much is free.
  const int needed = packer_.Pages();
  if (needed > pages_.Layers() || needed < pages_.Layers() / 2) pages_.SetLayers((needed + 1) / 2 * 2);
  if (!fromFiles_.empty()) UploadFiles();
  for (TextureBackend* backend : changed_) UploadChanged(*backend);
  changed_.clear();
}

void TextureStore::UploadChanged(TextureBackend& backend) {
  if (backend.own) backend.own->SetLayers(1);
  backend.array->Upload(backend.spot, *backend.picture, backend.changedLeft, backend.changedTop,
                        backend.changedRight - backend.changedLeft, backend.changedBottom - backend.changedTop);
  backend.changedLeft = backend.changedTop = backend.changedRight = backend.changedBottom = 0;
}

template <class Work>
static void SideBySide(size_t count, Work work) {
  constexpr size_t kThreads = 4;
  std::atomic<size_t> next = 0;
  auto run = [&] {
    for (size_t i = next++; i < count; i = next++) work(i);
  };
  std::vector<std::jthread> helpers;
  while (helpers.size() + 1 < std::min(count, kThreads)) helpers.emplace_back(run);
  run();
}

static Picture ReadPicture(const Texture& texture) {
  const TextureBackend& backend = *texture.backend;
  const Pixels pixels = Pixels::Decode(Assets::ReadFile(backend.file));
  if (backend.fileX + texture.width > pixels.width || backend.fileY + texture.height > pixels.height) {
    throw std::runtime_error("it is smaller than the list of pictures says");
  }
  Picture picture(texture.width, texture.height, TextureStore::NeedsBorder(texture.width, texture.height));
  picture.Write(0, 0, texture.width, texture.height, pixels.At(backend.fileX, backend.fileY), pixels.rowBytes);
  return picture;
}

void TextureStore::UploadFiles() {
  struct Result {
    std::optional<Picture> picture;
    std::string error;
  };
  std::vector<Result> results(fromFiles_.size());
  SideBySide(results.size(), [&](size_t i) {
    try {
      results[i].picture = ReadPicture(*fromFiles_[i]);
    } catch (const std::exception& error) {
      results[i].error = error.what();
    }
  });
  for (size_t i = 0; i < results.size(); ++i) {
    TextureBackend& backend = *fromFiles_[i]->backend;
    if (backend.own) backend.own->SetLayers(1);
    if (const auto& picture = results[i].picture) {
      backend.array->Upload(backend.spot, *picture, 0, 0, picture->Width(), picture->Height());
    } else {
      Log::Error("the picture " + backend.file + " can't be read: " + results[i].error);
    }
  }
  fromFiles_.clear();
}

}  // namespace lumo
