#include "engine/draw/texture_store.h"

#include "engine/app.h"
#include "engine/core/log.h"
#include "engine/draw/sprite.h"
#include "engine/draw/surface.h"
#include "engine/time/time.h"
#include "engine/window/screen.h"

namespace lumo {

static constexpr size_t kSlice = 3 << 19;  // bytes that the card gets in a frame
static constexpr size_t kAhead = 4 << 20;  // bytes that workers have read or read now
static TextureStore* store = nullptr;

TextureBackend::~TextureBackend() {
  if (store) store->Forget(*this);
}

TextureStore::TextureStore() { store = this; }
TextureStore::~TextureStore() { store = nullptr; }
TextureStore* TextureStore::Get() { return store; }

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

std::deque<TextureStore::Coming>::iterator TextureStore::FindComing(const Texture& texture) {
  return std::ranges::find_if(coming_, [&](auto& each) { return each.texture.Raw() == &texture; });
}

void TextureStore::Want(const Texture& texture, int by, bool isHalved) {
  TextureBackend& backend = *texture.backend;
  backend.view = std::max(backend.view, by);
  if (backend.file.empty() || (backend.place.array && (!backend.place.isHalved || isHalved))) return;
  const auto known = FindComing(texture);
  if (known != coming_.end() && (!known->place.isHalved || isHalved)) return;
  if (known != coming_.end()) {
    forFiles_.Free(known->place);  // it may have begun to arrive
    coming_.erase(known);
  }
  coming_.push_back({&texture, ReaderOf(texture, isHalved), {.isHalved = isHalved}, {}});
}

void TextureStore::Sharpen(const Texture& texture, bool atOnce) {
  Want(texture, view, false);
  if (atOnce && !texture.backend->file.empty()) BringNow(texture);
}

void TextureStore::DropUnread() {
  std::erase_if(coming_, [this](Coming& coming) {
    if (coming.texture->backend->view < view) return false;
    forFiles_.Free(coming.place);
    return true;
  });
}

void TextureStore::BringSome() {
  for (CardPlace& place : std::exchange(leaving_, {})) forFiles_.Free(place);
  size_t ahead = 0;
  for (Coming& coming : coming_) {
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
  const auto coming = FindComing(texture);
  coming->reader->Read();
  size_t all = SIZE_MAX;
  Bring(*coming, all);
  coming_.erase(coming);
}

// ---- on the card

// Returns whether all of it is there.
bool TextureStore::Bring(Coming& coming, size_t& slice) {
  if (!coming.place.array) {
    if (!coming.reader->error.empty()) Log::Error(coming.reader->error);
    const bool isHalved = coming.place.isHalved;
    MakeRoom(BytesOf(*coming.texture, isHalved));
    coming.place = forFiles_.Take(coming.reader->From().width, coming.reader->From().height);
    coming.place.isHalved = isHalved;
    coming.place.parts = std::move(coming.reader->parts);
  }
  if (!coming.place.array->Upload(coming.place.spot, *coming.reader->picture, coming.progress, slice)) return false;
  TextureBackend& backend = *coming.texture->backend;
  if (backend.place.array) {
    leaving_.push_back(std::move(backend.place));
  } else {
    fromFiles_.push_back(&backend);
  }
  backend.place = std::move(coming.place);
  return true;
}

TextureStore::Place TextureStore::Find(const Texture& texture) {
  TextureBackend& backend = *texture.backend;
  backend.lastDrawn = Time::Frame();
  if (backend.picture) {
    backend.place = forMade_.Take(texture.width, texture.height);
    TextureArray::Progress progress;
    size_t all = SIZE_MAX;
    backend.place.array->Upload(backend.place.spot, *backend.picture, progress, all);
    backend.picture.reset();
  }
  const CardPlace& place = backend.place;
  if (!place.array) BringNow(texture);
  const Vec2 page = place.array->Size();
  auto share = [page](int x, int y) { return Vec2{static_cast<float>(x) / page.x, static_cast<float>(y) / page.y}; };
  return {place.array, share(place.spot.x + place.border, place.spot.y + place.border),
          share(texture.width, texture.height) * (place.isHalved ? 0.5f : 1), place.parts};
}

void TextureStore::Forget(TextureBackend& backend) {
  (backend.file.empty() ? forMade_ : forFiles_).Free(backend.place);
  std::erase(fromFiles_, &backend);
}

size_t TextureStore::BytesFromFiles() const {
  size_t bytes = 0;
  for (const TextureBackend* backend : fromFiles_) bytes += backend->place.bytes;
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
