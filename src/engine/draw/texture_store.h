#pragma once

#include <deque>
#include <memory>
#include <span>
#include <string>
#include <vector>

#include "engine/core/math.h"
#include "engine/draw/page_packer.h"
#include "engine/draw/picture_reader.h"
#include "engine/draw/texture_array.h"

namespace lumo {

class Texture;

// Where a texture's pixels come from, and where they lie on the card.
struct TextureBackend {
  std::string file;  // read when first drawn; empty for pictures made by code
  int fileX = 0, fileY = 0;
  std::shared_ptr<PictureReader> reader;  // of that file
  std::unique_ptr<Picture> picture;       // on its way to the card

  TextureArray* array = nullptr;
  std::unique_ptr<TextureArray> own;  // when it is too large for a shared page
  PagePacker::Spot spot;
  int border = 0;
  std::vector<SeenPart> parts;  // where they are known: of large pictures from files, and of plain ones
  int64_t lastDrawn = 0;        // frame; or when it was named
  bool isExpected = false, isAwaited = false;
  std::unique_ptr<TextureBackend>
      halved;  // stands in for a file's picture that is seen small, in a quarter of the room

  ~TextureBackend();
};

// All textures of the running app. Small ones share pages, wherever they come from, and only those that are drawn take
// room: what came from a file stays on the card until others need that room, and is read again when it is drawn.
// There is no store while the app doesn't draw.
class TextureStore {
 public:
  // Bytes for pictures of files, seen or not, and for what is drawn into; a view that needs more gets it.
  static constexpr size_t kRoom = 12 << 20;

  TextureStore();
  ~TextureStore();
  static TextureStore* Get();

  struct Place {
    const TextureArray* array;
    Vec2 offset, scale;  // from the texture's uv to the layer's
    std::span<const SeenPart> parts = {};
  };
  Place Find(const Texture& texture, bool isSeenSmall = false);  // its pixels follow with Upload
  void Upload();
  void Free(TextureBackend& backend);
  void Expect(const Texture& texture);  // it will probably be drawn
  // Somebody waits for it, and asks in each frame. Never true while the app doesn't draw.
  bool IsAwaited(const Texture& texture, bool isSeenSmall);
  bool IsComing(const Texture& texture, bool isSeenSmall);  // not on the card yet: a worker reads it
  void GiveWay();                                           // to what will be drawn into
  void BeginView();                                         // what was seen before makes room for what is expected
  void Forget(const TextureBackend& backend);
  void ReadExpected();            // beside the frames; after each that is drawn
  size_t BytesFromFiles() const;  // on the card now

  static bool FitsPage(int width, int height);  // shares it with others
  static bool NeedsBorder(int width, int height);

 private:
  struct Held {
    TextureBackend* backend;
    size_t bytes;
  };

  struct Pages {
    explicit Pages(int size) : packer(size) {}
    PagePacker packer;
    std::deque<TextureArray> arrays;
  };

  struct Version {
    const Texture* texture;
    TextureBackend* backend;  // its own, or the halved one
    bool IsHalved() const;
    int Width() const;
    int Height() const;
    size_t Bytes() const { return static_cast<size_t>(Width()) * static_cast<size_t>(Height()) * 4; }
    std::shared_ptr<PictureReader> Reader() const;
  };

  Pages& PagesFor(const TextureBackend& backend) { return backend.file.empty() ? madePages_ : filePages_; }
  void GivePlace(const Version& version);
  static size_t CountAtOnce(std::span<const Version> versions);
  TextureBackend* BackendFor(const Texture& texture, bool isSeenSmall);
  void Expect(const Texture& texture, TextureBackend* backend);
  void ReadAhead(const Version& version);
  static bool IsStoodInFor(const TextureBackend& backend);
  void FitPages();
  void KeepSparePage();
  void UploadWaiting();
  void Upload(TextureBackend& backend);
  bool MakeRoom(size_t coming, int64_t since);

  Pages filePages_, madePages_;  // apart, or each letter that stays would keep a page of pictures on the card
  TextureArray sparePage_;
  bool isSpareComing_ = false;
  std::vector<Version> waiting_;  // for their pixels, in this frame
  std::vector<Held> fromFiles_;
  std::deque<Version> expected_;
  size_t bytesUnderWay_ = 0;
  int64_t drawnFrame_ = 0;     // the last one
  int64_t viewSince_ = 0;      // that frame
  int64_t awaitedFrame_ = -2;  // the last one in which somebody waited
};

}  // namespace lumo
