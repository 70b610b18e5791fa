#include "engine/draw/texture_store.h"

#include <atomic>
#include <bit>
#include <span>
#include <thread>

#include "engine/app.h"
#include "engine/core/log.h"
#include "engine/draw/camera.h"
#include "engine/draw/loading_context.h"
#include "engine/draw/sprite.h"
#include "engine/draw/surface.h"
#include "engine/time/time.h"

namespace lumo {

// Each page is a texture of its own: one array for all would be copied to grow, and could seldom shrink.
static constexpr int kPageSize = 504;       // no power of two; see NeedsBorder
static constexpr int kLargestShared = 160;  // pixels a side; a larger picture wastes much of a page
static constexpr int kFramesInView = 12;
static constexpr int kFramesRemembered = 120;
static constexpr int kFramesKept = 300;  // for whoever waited, until it shows them
// Beside a view that fills the room: mouths, eyes and stars come back all the time.
static constexpr size_t kLeastForUnseen = 3 << 20;
static constexpr size_t kNewViewAt = 3 << 20;     // bytes that come at once: the view before makes way
static constexpr size_t kMostUnderWay = 1 << 20;  // bytes being read: they take their room three times over
static TextureStore* store = nullptr;

// ---- a picture in its full or half size

bool TextureStore::Version::IsHalved() const { return backend != texture->backend.get(); }
int TextureStore::Version::Width() const { return IsHalved() ? (texture->width + 1) / 2 : texture->width; }
int TextureStore::Version::Height() const { return IsHalved() ? (texture->height + 1) / 2 : texture->height; }
std::shared_ptr<PictureReader> TextureStore::Version::Reader() const {
  return std::make_shared<PictureReader>(
      PictureReader::Source{backend->file, backend->fileX, backend->fileY, Width(), Height()});
}

// The content's build put it there: reading the whole picture to halve it would take ten times as long.
static std::string HalfOf(const std::string& file) { return file.substr(0, file.rfind('.')) + ".half.webp"; }

// ---- all textures

TextureBackend::~TextureBackend() {
  if (!store) return;
  if (array) store->Free(*this);
  if (isExpected) store->Forget(*this);
}

TextureStore::TextureStore() : filePages_(kPageSize), madePages_(kPageSize), sparePage_(kPageSize, kPageSize) {
  store = this;
}
TextureStore::~TextureStore() {
  filePages_.arrays.clear();
  madePages_.arrays.clear();
  sparePage_.SetLayers(0);
  store = nullptr;
}
TextureStore* TextureStore::Get() { return store; }

bool TextureStore::FitsPage(int width, int height) { return std::max(width, height) <= kLargestShared; }

// The software driver compiles each shader anew, for longer than a frame, where a side of a texture is a power of two
// and wasn't before: hardly any has such a side.
bool TextureStore::NeedsBorder(int width, int height) {
  auto isPower = [](int size) { return std::has_single_bit(static_cast<unsigned>(size)); };
  return FitsPage(width, height) || isPower(width) || isPower(height);
}

size_t TextureStore::BytesFromFiles() const {
  size_t bytes = 0;
  for (auto& [backend, size] : fromFiles_) bytes += size;
  return bytes;
}

// Those that weren't drawn for longest go first; none goes that was drawn since that frame.
bool TextureStore::MakeRoom(size_t coming, int64_t since) {
  const int64_t inView = std::max(since, Time::Frame() - 1);
  const size_t surfaces = BytesOfSurfaces();
  const size_t leastForUnseen = surfaces > kNewViewAt || awaitedFrame_ >= Time::Frame() - 1 ? 0 : kLeastForUnseen;
  while (true) {
    size_t all = surfaces + coming, unseen = coming;
    for (auto& [backend, bytes] : fromFiles_) {
      all += bytes;
      if (backend->lastDrawn < inView) unseen += bytes;
    }
    if (all <= kRoom || unseen <= leastForUnseen) return true;
    const auto oldest = std::ranges::min_element(fromFiles_, {}, [](auto& held) { return held.backend->lastDrawn; });
    if (oldest == fromFiles_.end() || oldest->backend->lastDrawn >= since) return false;
    TextureBackend& backend = *oldest->backend;
    Free(backend);
    backend.array = nullptr;
    backend.own.reset();
  }
}

void TextureStore::GivePlace(const Version& version) {
  TextureBackend& backend = *version.backend;
  MakeRoom(version.Bytes(), Time::Frame() - kFramesInView);
  if (!backend.file.empty()) fromFiles_.push_back({&backend, version.Bytes()});
  backend.border = NeedsBorder(version.Width(), version.Height()) ? Picture::kBorder : 0;
  if (FitsPage(version.Width(), version.Height())) {
    // Multiples of the border keep the smaller versions apart, too.
    auto room = [](int size) { return (size + 3 * Picture::kBorder - 1) / Picture::kBorder * Picture::kBorder; };
    Pages& pages = PagesFor(backend);
    backend.spot = pages.packer.Take(room(version.Width()), room(version.Height()));
    const auto page = static_cast<size_t>(backend.spot.page);
    if (page == pages.arrays.size()) pages.arrays.emplace_back(kPageSize, kPageSize);
    backend.array = &pages.arrays[page];
  } else {
    backend.spot = {0, 0, 0};
    backend.own =
        std::make_unique<TextureArray>(version.Width() + 2 * backend.border, version.Height() + 2 * backend.border);
    backend.array = backend.own.get();
  }
  if (!backend.file.empty() && !backend.reader) backend.reader = version.Reader();
  waiting_.push_back(version);
}

void TextureStore::Free(TextureBackend& backend) {
  if (!backend.own) PagesFor(backend).packer.Free(backend.spot);
  std::erase_if(fromFiles_, [&](const Held& held) { return held.backend == &backend; });
}

TextureBackend* TextureStore::BackendFor(const Texture& texture, bool isSeenSmall) {
  TextureBackend& whole = *texture.backend;
  if (whole.array || whole.file.empty()) return &whole;
  // One that is larger than it was read is less sharp until a worker has read it again. A lone frame can't wait for it.
  const bool isStoodInFor = !isSeenSmall && whole.halved && whole.halved->array && drawnFrame_ == Time::Frame() - 1;
  if (isStoodInFor) Expect(texture, &whole);
  if (!isSeenSmall && !isStoodInFor) return &whole;
  if (!whole.halved) {
    whole.halved = std::make_unique<TextureBackend>();
    whole.halved->file = HalfOf(whole.file);
  }
  return whole.halved.get();
}

TextureStore::Place TextureStore::Find(const Texture& texture, bool isSeenSmall) {
  const Version version{&texture, BackendFor(texture, isSeenSmall)};
  TextureBackend& backend = *version.backend;
  backend.lastDrawn = Time::Frame();
  if (!backend.array) GivePlace(version);
  const Vec2 page = backend.array->Size();
  auto share = [page](int x, int y) { return Vec2{static_cast<float>(x) / page.x, static_cast<float>(y) / page.y}; };
  return {backend.array, share(backend.spot.x + backend.border, backend.spot.y + backend.border),
          share(texture.width, texture.height) * (version.IsHalved() ? 0.5f : 1), backend.parts};
}

// How many of the first are read side by side.
size_t TextureStore::CountAtOnce(std::span<const Version> versions) {
  size_t count = 1, bytes = versions[0].Bytes();
  while (count < versions.size() && (bytes += versions[count].Bytes()) <= kMostUnderWay) ++count;
  return count;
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

void TextureStore::Upload() {
  size_t coming = 0;
  for (const Version& version : waiting_) coming += version.Bytes();
  if (coming > 0) MakeRoom(0, Time::Frame() - (coming > kNewViewAt ? 0 : 1));
  UploadWaiting();
}

void TextureStore::FitPages() {
  for (Pages* pages : {&filePages_, &madePages_}) {
    for (size_t i = 0; i < pages->arrays.size(); ++i) {
      TextureArray& page = pages->arrays[i];
      const int layers = pages->packer.IsUsed(static_cast<int>(i)) ? 1 : 0;
      if (page.Layers() != layers && sparePage_.Layers() == layers) page.TakeFrom(sparePage_);
      page.SetLayers(layers);
    }
  }
}

// Getting the memory of a page may take half a frame: a worker has the next one ready.
void TextureStore::KeepSparePage() {
  if (sparePage_.Layers() > 0 || std::exchange(isSpareComing_, true)) return;
  const auto page = std::make_shared<TextureArray>(kPageSize, kPageSize);
  App::OnWorker([page] { LoadingContext::Run([&] { page->SetLayers(1); }); },
                [this, page] {
                  page->SetLayers(1);  // where a worker can't
                  sparePage_.TakeFrom(*page);
                  isSpareComing_ = false;
                });
}

void TextureStore::UploadWaiting() {
  FitPages();
  for (std::span rest(waiting_); !rest.empty();) {
    const auto some = rest.first(CountAtOnce(rest));
    rest = rest.subspan(some.size());
    SideBySide(some.size(), [&](size_t i) {
      if (some[i].backend->reader) some[i].backend->reader->Read();
    });
    for (const Version& version : some) Upload(*version.backend);
  }
  waiting_.clear();
}

void TextureStore::Upload(TextureBackend& backend) {
  if (backend.reader) {
    if (!backend.reader->error.empty()) Log::Error(backend.reader->error);
    backend.picture = std::move(backend.reader->picture);
    backend.parts = std::move(backend.reader->parts);
    if (backend.reader->onCard) backend.own->TakeFrom(*backend.reader->onCard);
    backend.reader.reset();
  }
  if (backend.own) backend.own->SetLayers(1);
  if (backend.picture) backend.array->Upload(backend.spot, *backend.picture);
  backend.picture.reset();
}

// ---- pictures that will probably be drawn

// A picture in its usual size, on a screen of this height.
static bool IsUsuallySeenSmall() {
  constexpr float kPixelsPerUnit = 100, kUnits = 15.36f;
  const float shown = Screen::Size().y / kUnits;
  return kPixelsPerUnit * kPixelsPerUnit >= 2 * shown * shown;
}

void TextureStore::Expect(const Texture& texture) { Expect(texture, BackendFor(texture, IsUsuallySeenSmall())); }

void TextureStore::Expect(const Texture& texture, TextureBackend* backend) {
  if (backend->file.empty() || backend->array || backend->reader || std::exchange(backend->isExpected, true)) return;
  backend->lastDrawn = Time::Frame();
  const bool isSmall = FitsPage(texture.width, texture.height);  // many have room
  const auto first = std::ranges::find_if(expected_, [](const Version& each) { return !each.backend->isAwaited; });
  expected_.insert(isSmall || IsStoodInFor(*backend) ? first : expected_.end(), {&texture, backend});
}

bool TextureStore::IsAwaited(const Texture& texture, bool isSeenSmall) {
  if (drawnFrame_ < Time::Frame() - 1) return false;
  BackendFor(texture, isSeenSmall)->lastDrawn = Time::Frame() + kFramesKept;
  if (!IsComing(texture, isSeenSmall)) return false;
  awaitedFrame_ = Time::Frame();
  return true;
}

bool TextureStore::IsComing(const Texture& texture, bool isSeenSmall) {
  if (drawnFrame_ < Time::Frame() - 1) return false;
  TextureBackend* backend = BackendFor(texture, isSeenSmall);
  if (backend->file.empty()) return false;
  backend->lastDrawn = std::max(backend->lastDrawn, Time::Frame());
  if (backend->array) return false;
  if (backend->reader || std::exchange(backend->isAwaited, true)) return true;
  if (std::exchange(backend->isExpected, true)) Forget(*backend);
  expected_.push_front({&texture, backend});
  return true;
}

void TextureStore::Forget(const TextureBackend& backend) {
  std::erase_if(expected_, [&](const Version& version) { return version.backend == &backend; });
}

// It is in view now, in half its size.
bool TextureStore::IsStoodInFor(const TextureBackend& backend) {
  return backend.halved && backend.halved->array && backend.halved->lastDrawn >= Time::Frame() - 1;
}

void TextureStore::GiveWay() { MakeRoom(0, Time::Frame() - 1); }
void TextureStore::BeginView() { viewSince_ = Time::Frame(); }

// They wait until there is room beside all that was seen lately.
void TextureStore::ReadExpected() {
  drawnFrame_ = Time::Frame();
  KeepSparePage();
  while (!expected_.empty()) {
    const Version version = expected_.front();
    TextureBackend* backend = version.backend;
    const bool isDrawn = backend->array || version.texture->backend->array;  // meanwhile, perhaps larger
    if (!isDrawn) {
      const bool isSmall = FitsPage(version.Width(), version.Height());  // with their borders they fill a page sooner
      const size_t most = isSmall ? kMostUnderWay / 2 : kMostUnderWay;
      if (bytesUnderWay_ > 0 && bytesUnderWay_ + version.Bytes() > most) return;
      const int64_t lately = std::max({backend->lastDrawn, viewSince_, Time::Frame() - kFramesRemembered});
      if (!backend->isAwaited && !MakeRoom(bytesUnderWay_ + version.Bytes(), lately) && !IsStoodInFor(*backend)) return;
    }
    expected_.pop_front();
    backend->isExpected = backend->isAwaited = false;
    if (!isDrawn) ReadAhead(version);
  }
}

void TextureStore::ReadAhead(const Version& version) {
  TextureBackend* backend = version.backend;
  backend->lastDrawn = Time::Frame();
  const auto reader = backend->reader = version.Reader();
  bytesUnderWay_ += version.Bytes();
  App::OnWorker([reader] { reader->ReadOntoCard(); },
                [this, texture = Ref(version.texture), backend, reader, bytes = version.Bytes()] {
                  bytesUnderWay_ -= bytes;
                  if (!texture || backend->reader != reader) return;  // it is gone, or was drawn
                  GivePlace({texture.Get(), backend});
                  UploadWaiting();
                });
}

}  // namespace lumo
