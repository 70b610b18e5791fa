#include "engine/draw/texture_store.h"

#include <GLES3/gl3.h>

#include <atomic>
#include <thread>

#include "engine/core/log.h"
#include "engine/draw/sprite.h"
#include "engine/time/time.h"

namespace lumo {

// Each page is a texture of its own: one array for all would be copied to grow, and could seldom shrink.
static constexpr int kPageSize = 1024, kMadePageSize = 512;
static constexpr int kLargestShared = 160;  // pixels a side; a larger picture wastes much of a page
// Pictures stay a while after they were last drawn; only a moment when others need the room.
static constexpr int kFramesKept = 180, kFramesKeptWhenFull = 12;
static constexpr size_t kFullAt = 5 << 20;     // bytes
static constexpr size_t kNewViewAt = 3 << 20;  // bytes that come at once: the view before makes way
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

// ---- a picture in its full or half size

bool TextureStore::Version::IsHalved() const { return backend != texture->backend.get(); }
int TextureStore::Version::Width() const { return IsHalved() ? (texture->width + 1) / 2 : texture->width; }
int TextureStore::Version::Height() const { return IsHalved() ? (texture->height + 1) / 2 : texture->height; }

// Each pixel becomes the mean of four; a clear one gives nothing to the colour.
static Pixels Halve(const uint8_t* from, size_t rowBytes, int width, int height) {
  const int halfWidth = (width + 1) / 2, halfHeight = (height + 1) / 2;
  std::vector<uint8_t> half(static_cast<size_t>(halfWidth * halfHeight) * 4);
  uint8_t* to = half.data();
  for (int y = 0; y < height; y += 2) {
    const size_t down = y + 1 < height ? rowBytes : 0;
    for (int x = 0; x < width; x += 2, to += 4) {
      const uint8_t* a = from + static_cast<size_t>(y) * rowBytes + static_cast<size_t>(x) * 4;
      const uint8_t *b = x + 1 < width ? a + 4 : a, *c = a + down, *d = b + down;
      const int alpha = a[3] + b[3] + c[3] + d[3];
      for (int i = 0; i < 3 && alpha > 0; ++i)
        to[i] = static_cast<uint8_t>((a[i] * a[3] + b[i] * b[3] + c[i] * c[3] + d[i] * d[3] + alpha / 2) / alpha);
      to[3] = static_cast<uint8_t>((alpha + 2) / 4);
    }
  }
  return Pixels::From(halfWidth, halfHeight, std::move(half));
}

std::unique_ptr<Picture> TextureStore::Version::CutFrom(const Pixels& file) const {
  const int x = texture->backend->fileX, y = texture->backend->fileY;
  if (x + texture->width > file.width || y + texture->height > file.height) {
    throw std::runtime_error("it is smaller than the list of pictures says");
  }
  const bool hasBorder = FitsPage(Width(), Height());
  if (!IsHalved()) return std::make_unique<Picture>(Width(), Height(), file.At(x, y), file.rowBytes, hasBorder);
  const Pixels half = Halve(file.At(x, y), file.rowBytes, texture->width, texture->height);
  return std::make_unique<Picture>(Width(), Height(), half.At(0, 0), half.rowBytes, hasBorder);
}

// ---- all textures

TextureBackend::~TextureBackend() {
  if (array && store) store->Free(*this);
}

TextureStore::TextureStore() : filePages_(kPageSize), madePages_(kMadePageSize) { store = this; }
TextureStore::~TextureStore() {
  filePages_.arrays.clear();
  madePages_.arrays.clear();
  store = nullptr;
}
TextureStore* TextureStore::Get() { return store; }

bool TextureStore::FitsPage(int width, int height) { return std::max(width, height) <= kLargestShared; }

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

void TextureStore::GivePlace(const Version& version) {
  TextureBackend& backend = *version.backend;
  if (BytesFromFiles() + version.Bytes() > kFullAt) DropUnseenFor(kFramesKeptWhenFull);
  if (!backend.file.empty()) fromFiles_.push_back({&backend, version.Bytes()});
  if (FitsPage(version.Width(), version.Height())) {
    // Multiples of the border keep the smaller versions apart, too.
    auto room = [](int size) { return (size + 3 * Picture::kBorder - 1) / Picture::kBorder * Picture::kBorder; };
    Pages& pages = PagesFor(backend);
    backend.spot = pages.packer.Take(room(version.Width()), room(version.Height()));
    const auto page = static_cast<size_t>(backend.spot.page);
    if (page == pages.arrays.size()) pages.arrays.emplace_back(pages.size, pages.size);
    backend.array = &pages.arrays[page];
  } else {
    backend.spot = {0, 0, 0};
    backend.own = std::make_unique<TextureArray>(version.Width(), version.Height());
    backend.array = backend.own.get();
  }
  waiting_.push_back(version);
}

void TextureStore::Free(TextureBackend& backend) {
  if (!backend.own) PagesFor(backend).packer.Free(backend.spot);
  std::erase_if(fromFiles_, [&](const Held& held) { return held.backend == &backend; });
}

static TextureBackend* BackendFor(const Texture& texture, bool isSeenSmall) {
  TextureBackend& whole = *texture.backend;
  if (!isSeenSmall || whole.array || whole.file.empty()) return &whole;
  if (!whole.halved) {
    whole.halved = std::make_unique<TextureBackend>();
    whole.halved->file = whole.file;
  }
  return whole.halved.get();
}

TextureStore::Place TextureStore::Find(const Texture& texture, bool isSeenSmall) {
  const Version version{&texture, BackendFor(texture, isSeenSmall)};
  TextureBackend& backend = *version.backend;
  backend.lastDrawn = Time::Frame();
  if (!backend.array) GivePlace(version);
  const Vec2 page = backend.array->Size();
  const int border = backend.own ? 0 : Picture::kBorder;
  auto share = [page](int x, int y) { return Vec2{static_cast<float>(x) / page.x, static_cast<float>(y) / page.y}; };
  return {backend.array, share(backend.spot.x + border, backend.spot.y + border),
          share(texture.width, texture.height) * (version.IsHalved() ? 0.5f : 1)};
}

// How many of the first are decoded side by side: on their way to the card they take their room three times over.
size_t TextureStore::CountAtOnce(std::span<const Version> versions) {
  constexpr size_t kMostBytes = 1 << 20;
  size_t count = 1, bytes = versions[0].Bytes();
  for (; count < versions.size(); ++count) {
    bytes += versions[count].Bytes();
    if (bytes > kMostBytes && versions[count].backend->file != versions[count - 1].backend->file) break;
  }
  return count;
}

void TextureStore::Upload() {
  size_t coming = 0;
  for (const Version& version : waiting_) coming += version.Bytes();
  DropUnseenFor(coming > kNewViewAt ? 0 : kFramesKept);
  for (Pages* pages : {&filePages_, &madePages_}) {
    for (size_t i = 0; i < pages->arrays.size(); ++i)
      pages->arrays[i].SetLayers(pages->packer.IsUsed(static_cast<int>(i)) ? 1 : 0);
  }
  std::ranges::stable_sort(waiting_, {}, [](const Version& version) -> auto& { return version.backend->file; });
  for (std::span rest(waiting_); !rest.empty();) {
    const auto some = rest.first(CountAtOnce(rest));
    rest = rest.subspan(some.size());
    ReadFiles(some);
    for (auto& [texture, backend] : some) {
      if (backend->own) backend->own->SetLayers(1);
      if (backend->picture) backend->array->Upload(backend->spot, *backend->picture);
      backend->picture.reset();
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

void TextureStore::ReadFiles(std::span<const Version> versions) {
  std::vector<std::vector<Version>> unread;  // by file
  for (const Version& version : versions) {
    if (version.backend->picture) continue;
    if (unread.empty() || unread.back()[0].backend->file != version.backend->file) unread.emplace_back();
    unread.back().push_back(version);
  }
  std::vector<std::string> errors(unread.size());
  SideBySide(unread.size(), [&](size_t i) {
    const std::string& file = unread[i][0].backend->file;
    try {
      const Pixels pixels = Pixels::Decode(Assets::ReadFile(file));
      for (const Version& version : unread[i]) version.backend->picture = version.CutFrom(pixels);
    } catch (const std::exception& error) {
      errors[i] = "the picture " + file + " can't be read: " + error.what();
    }
  });
  for (const std::string& error : errors)
    if (!error.empty()) Log::Error(error);
}

}  // namespace lumo
