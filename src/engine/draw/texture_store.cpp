#include "engine/draw/texture_store.h"

#include <GLES3/gl3.h>

#include <atomic>
#include <thread>

#include "engine/core/log.h"
#include "engine/draw/sprite.h"
#include "engine/time/time.h"

namespace lumo {

// Each page is a texture of its own: one array for all would be copied to grow, and could seldom shrink.
static constexpr int kPageSize = 1024;
static constexpr int kLargestShared = 320;  // pixels a side; a larger picture wastes much of a page
// Pictures stay a while after they were last drawn; only a moment when others need the room.
static constexpr int kFramesKept = 600, kFramesKeptWhenFull = 12;
static constexpr size_t kFullAt = 10 << 20;  // bytes
static TextureStore* store = nullptr;

// ---- layers on the card

TextureArray::TextureArray(int width, int height, int mostLevels)
    : width_(width), height_(height), mostLevels_(mostLevels) {}

TextureArray::~TextureArray() {
  if (store) SetLayers(0);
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

// ---- all textures

TextureBackend::~TextureBackend() {
  if (array && store) store->Free(*this);
}

TextureStore::TextureStore() : packer_(kPageSize) { store = this; }
TextureStore::~TextureStore() {
  pages_.clear();
  store = nullptr;
}
TextureStore* TextureStore::Get() { return store; }

bool TextureStore::FitsPage(int width, int height) { return std::max(width, height) <= kLargestShared; }

static size_t BytesOf(const Texture& texture) {
  return static_cast<size_t>(texture.width) * static_cast<size_t>(texture.height) * 4;
}

size_t TextureStore::BytesFromFiles() const {
  size_t bytes = 0;
  for (auto& [backend, size] : fromFiles_) bytes += size;
  return bytes;
}

void TextureStore::DropUnseenFor(int frames) {
  for (size_t i = fromFiles_.size(); i-- > 0;) {
    TextureBackend& backend = *fromFiles_[i].backend;
    if (Time::Frame() - backend.lastDrawn <= frames) continue;
    Free(backend);
    backend.array = nullptr;
    backend.own.reset();
  }
}

void TextureStore::GivePlace(const Texture& texture) {
  TextureBackend& backend = *texture.backend;
  if (BytesFromFiles() + BytesOf(texture) > kFullAt) DropUnseenFor(kFramesKeptWhenFull);
  if (!backend.file.empty()) fromFiles_.push_back({&backend, BytesOf(texture)});
  if (FitsPage(texture.width, texture.height)) {
    // Multiples of the border keep the smaller versions apart, too.
    auto room = [](int size) { return (size + 3 * Picture::kBorder - 1) / Picture::kBorder * Picture::kBorder; };
    backend.spot = packer_.Take(room(texture.width), room(texture.height));
    const auto page = static_cast<size_t>(backend.spot.page);
    if (page == pages_.size()) pages_.emplace_back(kPageSize, kPageSize);
    backend.array = &pages_[page];
  } else {
    backend.spot = {0, 0, 0};
    backend.own = std::make_unique<TextureArray>(texture.width, texture.height);
    backend.array = backend.own.get();
  }
  waiting_.push_back(&texture);
}

void TextureStore::Free(TextureBackend& backend) {
  if (!backend.own) packer_.Free(backend.spot);
  std::erase_if(fromFiles_, [&](const Held& held) { return held.backend == &backend; });
}

TextureStore::Place TextureStore::Find(const Texture& texture) {
  TextureBackend& backend = *texture.backend;
  backend.lastDrawn = Time::Frame();
  if (!backend.array) GivePlace(texture);
  const Vec2 page = backend.array->Size();
  const int border = backend.own ? 0 : Picture::kBorder;
  auto share = [page](int x, int y) { return Vec2{static_cast<float>(x) / page.x, static_cast<float>(y) / page.y}; };
  return {backend.array, 0, share(backend.spot.x + border, backend.spot.y + border),
          share(texture.width, texture.height)};
}

void TextureStore::Upload() {
  constexpr size_t kAtOnce = 8;  // decoded pictures on their way to the card
  DropUnseenFor(kFramesKept);
  for (size_t i = 0; i < pages_.size(); ++i) pages_[i].SetLayers(packer_.IsUsed(static_cast<int>(i)) ? 1 : 0);
  for (size_t first = 0; first < waiting_.size(); first += kAtOnce) {
    const auto some = std::span(waiting_).subspan(first, std::min(kAtOnce, waiting_.size() - first));
    ReadFiles(some);
    for (const Texture* texture : some) {
      TextureBackend& backend = *texture->backend;
      if (backend.own) backend.own->SetLayers(1);
      if (backend.picture) backend.array->Upload(backend.spot, *backend.picture);
      backend.picture.reset();
    }
  }
  waiting_.clear();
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

static std::unique_ptr<Picture> ReadPicture(const Texture& texture) {
  const TextureBackend& backend = *texture.backend;
  const Pixels pixels = Pixels::Decode(Assets::ReadFile(backend.file));
  if (backend.fileX + texture.width > pixels.width || backend.fileY + texture.height > pixels.height) {
    throw std::runtime_error("it is smaller than the list of pictures says");
  }
  return std::make_unique<Picture>(texture.width, texture.height, pixels.At(backend.fileX, backend.fileY),
                                   pixels.rowBytes, TextureStore::FitsPage(texture.width, texture.height));
}

void TextureStore::ReadFiles(std::span<const Texture*> textures) {
  std::vector<const Texture*> unread;
  for (const Texture* texture : textures)
    if (!texture->backend->picture) unread.push_back(texture);
  std::vector<std::string> errors(unread.size());
  SideBySide(unread.size(), [&](size_t i) {
    try {
      unread[i]->backend->picture = ReadPicture(*unread[i]);
    } catch (const std::exception& error) {
      errors[i] = "the picture " + unread[i]->backend->file + " can't be read: " + error.what();
    }
  });
  for (const std::string& error : errors)
    if (!error.empty()) Log::Error(error);
}

}  // namespace lumo
