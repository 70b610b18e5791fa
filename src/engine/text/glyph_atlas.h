#pragma once

#include <unordered_map>
#include <vector>

#include "engine/draw/sprite.h"

namespace lumo {

// One glyph as white pixels of a shared texture.
struct AtlasGlyph {
  const Texture* texture = nullptr;  // none for blanks
  size_t page = 0;
  Rect place;  // pixels, around the glyph's origin
  Rect uv;     // from the lower left corner up, so its height is negative
};

// Draws glyphs when they are first seen at a size. Pages that nobody looked at lately make room for new ones.
class GlyphAtlas {
 public:
  static constexpr int kLargestEm = 400;  // pixels; larger letters are stretched

  static GlyphAtlas& Get();
  // `outline`: thousandths of the em, 0 for the letter itself.
  const AtlasGlyph& Find(int font, uint32_t glyph, int em, int outline);

 private:
  struct Shelf {
    int y, height, x;
  };
  struct Page {
    Ref<Texture> texture;
    std::vector<Shelf> shelves;
    int64_t usedAt = 0;  // frame
  };
  struct Picture {
    int width = 0, height = 0, left = 0, top = 0;  // of its corner from the glyph's origin
    std::vector<uint8_t> coverage;
  };
  static Picture Draw(int font, uint32_t glyph, int em, int outline);
  AtlasGlyph Store(const Picture& picture);
  bool FindPlace(Page& page, int width, int height, int& x, int& y) const;
  size_t EmptyPage();

  std::vector<Page> pages_;
  std::unordered_map<uint64_t, AtlasGlyph> glyphs_;
};

}  // namespace lumo
