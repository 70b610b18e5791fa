#include "engine/draw/texture_store.h"

#include <bit>

#include "engine/app.h"
#include "engine/core/log.h"
#include "engine/draw/camera.h"
#include "engine/draw/sprite.h"
#include "engine/draw/surface.h"
#include "engine/time/time.h"

namespace lumo {

// Each page is a texture of its own: one array for all would be copied to grow, and could seldom shrink.
static constexpr int kPageSize = 504;       // no power of two; see NeedsBorder
static constexpr int kLargestShared = 160;  // pixels a side; a larger picture wastes much of a page
static constexpr size_t kSlice = 3 << 19;   // bytes that the card gets in a frame
static constexpr size_t kAhead = 4 << 20;   // bytes that workers have read or read now
static TextureStore* store = nullptr;

TextureBackend::~TextureBackend() {
  if (store) store->Forget(*this);
}

TextureStore::TextureStore() : filePages_{PagePacker(kPageSize), {}}, madePages_{PagePacker(kPageSize), {}} {
  store = this;
}
TextureStore::~TextureStore() { store = nullptr; }
TextureStore* TextureStore::Get() { return store; }

bool TextureStore::FitsPage(int width, int height) { return std::max(width, height) <= kLargestShared; }

// The software driver compiles each shader anew, for longer than a frame, where a side of a texture is a power of two
// and wasn't before: hardly any has such a side.
bool TextureStore::NeedsBorder(int width, int height) {
  auto isPower = [](int size) { return std::has_single_bit(static_cast<unsigned>(size)); };
  return FitsPage(width, height) || isPower(width) || isPower(height);
}

size_t TextureStore::Room() {
  constexpr float kBytesPerPixel = 26;  // 24 MB at 1280 x 720
  return static_cast<size_t>(Screen::Size().x * Screen::Size().y * kBytesPerPixel);
}

static size_t BytesOf(const Texture& texture, bool isHalved) {
  const auto bytes = static_cast<size_t>(texture.width) * static_cast<size_t>(texture.height) * 4;
  return isHalved ? bytes / 4 : bytes;
}

// ---- reading

// The content's build put it there: reading the whole picture to halve it would take ten times as long.
static std::string HalfOf(const std::string& file) { return file.substr(0, file.rfind('.')) + ".half.webp"; }

static std::shared_ptr<PictureReader> ReaderOf(const Texture& texture, bool isHalved) {
  const TextureBackend& backend = *texture.backend;
  PictureReader::Source source{backend.file, backend.fileX, backend.fileY, texture.width, texture.height};
  if (isHalved) source = {HalfOf(backend.file), 0, 0, (texture.width + 1) / 2, (texture.height + 1) / 2};
  return std::make_shared<PictureReader>(std::move(source));
}

void TextureStore::Want(const Texture& texture, int by, bool isHalved) {
  TextureBackend& backend = *texture.backend;
  backend.view = std::max(backend.view, by);
  if (backend.file.empty() || (backend.array && (!backend.isHalved || isHalved))) return;
  const auto known = std::ranges::find(coming_, &texture, [](auto& each) { return each.texture.Raw(); });
  if (known != coming_.end() && (!known->place.isHalved || isHalved)) return;
  if (known != coming_.end()) coming_.erase(known);
  coming_.push_back({&texture, ReaderOf(texture, isHalved), {.isHalved = isHalved}, {}});
}

void TextureStore::Sharpen(const Texture& texture, bool atOnce) {
  Want(texture, view, false);
  if (atOnce && !texture.backend->file.empty()) BringNow(texture);
}

void TextureStore::BringSome() {
  for (CardPlace& place : std::exchange(leaving_, {})) Free(place, true);
  size_t ahead = 0;
  for (Coming& coming : coming_) {
    if (!coming.texture) continue;
    ahead += BytesOf(*coming.texture, coming.place.isHalved);
    if (!std::exchange(coming.isAsked, true)) App::OnWorker([reader = coming.reader] { reader->Read(); }, {});
    if (ahead > kAhead) break;
  }
  for (size_t slice = kSlice; slice > 0 && !coming_.empty() && coming_.front().reader->IsDone();) {
    if (!Bring(coming_.front(), slice)) return;
    coming_.pop_front();
  }
}

void TextureStore::BringNow(const Texture& texture) {
  Want(texture, view, true);
  const auto coming = std::ranges::find(coming_, &texture, [](auto& each) { return each.texture.Raw(); });
  coming->reader->Read();
  size_t all = SIZE_MAX;
  Bring(*coming, all);
  coming_.erase(coming);
}

// ---- on the card

CardPlace TextureStore::TakePlace(int width, int height, Pages& pages) {
  CardPlace place{.bytes = static_cast<size_t>(width) * static_cast<size_t>(height) * 4};
  place.border = NeedsBorder(width, height) ? Picture::kBorder : 0;
  if (FitsPage(width, height)) {
    // Multiples of the border keep the smaller versions apart, too.
    auto room = [](int size) { return (size + 3 * Picture::kBorder - 1) / Picture::kBorder * Picture::kBorder; };
    place.spot = pages.packer.Take(room(width), room(height));
    const auto page = static_cast<size_t>(place.spot.page);
    if (page == pages.arrays.size()) pages.arrays.emplace_back(kPageSize, kPageSize);
    place.array = &pages.arrays[page];
  } else {
    place.spot = {0, 0, 0};
    place.own = std::make_unique<TextureArray>(width + 2 * place.border, height + 2 * place.border);
    place.array = place.own.get();
  }
  place.array->SetLayers(1);
  return place;
}

// Returns whether all of it is there.
bool TextureStore::Bring(Coming& coming, size_t& slice) {
  if (!coming.texture) return Free(coming.place, true), true;
  if (!coming.place.array) {
    if (!coming.reader->error.empty()) Log::Error(coming.reader->error);
    const bool isHalved = coming.place.isHalved;
    MakeRoom(BytesOf(*coming.texture, isHalved));
    coming.place = TakePlace(coming.reader->From().width, coming.reader->From().height, filePages_);
    coming.place.isHalved = isHalved;
    coming.place.parts = std::move(coming.reader->parts);
  }
  if (!coming.place.array->Upload(coming.place.spot, *coming.reader->picture, coming.progress, slice)) return false;
  TextureBackend& backend = *coming.texture->backend;
  if (backend.array) {
    leaving_.push_back(std::move(backend));
  } else {
    fromFiles_.push_back(&backend);
  }
  static_cast<CardPlace&>(backend) = std::move(coming.place);
  return true;
}

TextureStore::Place TextureStore::Find(const Texture& texture) {
  TextureBackend& backend = *texture.backend;
  backend.lastDrawn = Time::Frame();
  if (backend.picture) {
    static_cast<CardPlace&>(backend) = TakePlace(texture.width, texture.height, madePages_);
    TextureArray::Progress progress;
    size_t all = SIZE_MAX;
    backend.array->Upload(backend.spot, *backend.picture, progress, all);
    backend.picture.reset();
  }
  if (!backend.array) BringNow(texture);
  const Vec2 page = backend.array->Size();
  auto share = [page](int x, int y) { return Vec2{static_cast<float>(x) / page.x, static_cast<float>(y) / page.y}; };
  return {backend.array, share(backend.spot.x + backend.border, backend.spot.y + backend.border),
          share(texture.width, texture.height) * (backend.isHalved ? 0.5f : 1), backend.parts};
}

void TextureStore::Free(CardPlace& place, bool isFromFile) {
  if (place.array && !place.own) {
    Pages& pages = isFromFile ? filePages_ : madePages_;
    pages.packer.Free(place.spot);
    if (!pages.packer.IsUsed(place.spot.page)) place.array->SetLayers(0);
  }
  place = {};
}

void TextureStore::Forget(TextureBackend& backend) {
  Free(backend, !backend.file.empty());
  std::erase(fromFiles_, &backend);
}

size_t TextureStore::BytesFromFiles() const {
  size_t bytes = 0;
  for (const TextureBackend* backend : fromFiles_) bytes += backend->bytes;
  return bytes;
}

// Those of the oldest view go first, and of them those that weren't drawn for longest.
void TextureStore::MakeRoom(size_t coming) {
  coming += BytesOfSurfaces();
  auto isNeeded = [](const TextureBackend* each) { return each->view == view || each->lastDrawn >= Time::Frame() - 1; };
  while (BytesFromFiles() + coming > Room()) {
    const auto oldest = std::ranges::min_element(fromFiles_, {}, [&](const TextureBackend* each) {
      return std::tuple(isNeeded(each), each->view, each->lastDrawn);
    });
    if (oldest == fromFiles_.end() || isNeeded(*oldest)) return;
    Forget(**oldest);
  }
}

}  // namespace lumo
