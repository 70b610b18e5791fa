#pragma once

#include <deque>
#include <memory>
#include <span>
#include <string>
#include <vector>

#include "engine/core/math.h"
#include "engine/core/object.h"
#include "engine/draw/card_places.h"
#include "engine/draw/picture_reader.h"

namespace lumo {

class Texture;

struct TextureBackend {
  CardPlace place;
  std::string file;                  // empty for pictures made by code
  int fileX = 0, fileY = 0;          // where the picture begins in it
  std::unique_ptr<Picture> picture;  // made by code, until it is first drawn
  int64_t lastDrawn = 0;             // frame
  int view = 0;                      // the newest that wants it

  ~TextureBackend();
};

// All textures of the running app. What a view wants is read by workers and handed to the card a slice a frame, and
// stays there until another view needs the room. Small ones share pages. There is no store while the app doesn't draw.
class TextureStore {
 public:
  TextureStore();
  ~TextureStore();
  static TextureStore* Get();

  // Bytes for pictures of files and what is drawn into; the present view takes more if it needs it.
  static size_t Room();
  size_t BytesFromFiles() const;  // on the card now

  static inline int view = 0;  // the present one

  // Half its size is enough until it is seen larger than that.
  void Want(const Texture& texture, int by, bool isHalved);
  void Sharpen(const Texture& texture, bool atOnce);  // it is seen in its whole size
  bool HasAll() const { return coming_.empty(); }
  void DropUnread();  // of the present view, which is left
  void BringSome();   // once a frame

  struct Place {
    const TextureArray* array;
    Vec2 offset, scale;  // from the texture's uv to the layer's
    std::span<const SeenPart> parts = {};
  };
  Place Find(const Texture& texture);  // what isn't there yet is read at once
  void Forget(TextureBackend& backend);

 private:
  struct Coming {
    Ref<const Texture> texture;
    std::shared_ptr<PictureReader> reader;
    CardPlace place;
    TextureArray::Progress progress;
    bool isAsked = false;  // a worker
  };

  std::deque<Coming>::iterator FindComing(const Texture& texture);
  bool Bring(Coming& coming, size_t& slice);
  void BringNow(const Texture& texture);
  void MakeRoom(size_t coming);

  CardPlaces forFiles_, forMade_;  // apart, or each letter that stays would keep a page of pictures on the card
  std::vector<TextureBackend*> fromFiles_;
  std::deque<Coming> coming_;
  std::vector<CardPlace> leaving_;  // of halves that this frame may have drawn
};

}  // namespace lumo
