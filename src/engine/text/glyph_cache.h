#pragma once

#include <unordered_map>
#include <vector>

#include "engine/draw/sprite.h"

namespace lumo {

struct GlyphPicture {
  Ref<Texture> texture;  // white; none for blanks
  Rect place;            // pixels, around the glyph's origin
  int64_t usedAt = 0;    // frame
};

// Draws glyphs when they are first seen at a size, and keeps them while there is room.
class GlyphCache {
 public:
  static constexpr int kLargestEm = 400;  // pixels; larger letters are stretched

  static GlyphCache& Get();
  // `outline`: thousandths of the em, 0 for the letter itself.
  const GlyphPicture& Find(int font, uint32_t glyph, int em, int outline);

 private:
  GlyphPicture Draw(int font, uint32_t glyph, int em, int outline);
  void MakeRoom();

  std::unordered_map<uint64_t, GlyphPicture> glyphs_;
  Ref<Texture> first_;
  float pixels_ = 0;  // of all together
};

}  // namespace lumo
