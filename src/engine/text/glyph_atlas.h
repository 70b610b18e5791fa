#pragma once

#include <unordered_map>
#include <vector>

#include "engine/draw/page_packer.h"
#include "engine/draw/sprite.h"

namespace lumo {

// One glyph as white pixels of a shared texture.
struct AtlasGlyph {
  const Texture* texture = nullptr;  // none for blanks
  Rect place;                        // pixels, around the glyph's origin
  Rect uv;                           // from the lower left corner up, so its height is negative
  PagePacker::Spot spot;
  int64_t usedAt = 0;  // frame
};

// Draws glyphs when they are first seen at a size. Those that this frame doesn't show make room for new ones.
class GlyphAtlas {
 public:
  static constexpr int kLargestEm = 400;  // pixels; larger letters are stretched

  static GlyphAtlas& Get();
  // `outline`: thousandths of the em, 0 for the letter itself.
  const AtlasGlyph& Find(int font, uint32_t glyph, int em, int outline);

 private:
  struct Picture {
    int width = 0, height = 0, left = 0, top = 0;  // of its corner from the glyph's origin
    std::vector<uint8_t> coverage;
  };
  GlyphAtlas();
  static Picture Draw(int font, uint32_t glyph, int em, int outline);
  AtlasGlyph Store(const Picture& picture);
  PagePacker::Spot FindRoom(int width, int height);

  PagePacker packer_;
  std::vector<Ref<Texture>> pages_;
  std::unordered_map<uint64_t, AtlasGlyph> glyphs_;
};

}  // namespace lumo
