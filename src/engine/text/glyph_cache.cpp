/*
 * Draws glyphs with FreeType and keeps them, one texture per glyph, until too many pixels have
 * gathered. Find looks a glyph up by font, number, size and outline and calls Draw for a new one,
 * adding its area to pixels_. Past kMostPixels, MakeRoom first drops what hasn't been used lately.
 * A reference from Find may therefore end with a later call, once its glyph has gone unused for a
 * whole frame.
 */
#include "engine/text/glyph_cache.h"

#include <ft2build.h>
#include FT_FREETYPE_H
#include FT_GLYPH_H
#include FT_OUTLINE_H
#include FT_STROKER_H

#include "engine/app.h"
#include "engine/assets/data_assets.h"
#include "engine/text/fonts.h"
#include "engine/time/time.h"

namespace lumo {
namespace {

// Counts texture area with the gaps: about 434 glyphs of 24 by 24 pixels.
constexpr float kMostPixels = 2.5e5f;  // a page of the card
constexpr int kGap = 1;                // clear pixels round each glyph: soft edges where its outermost pixels are full

struct Bitmap {
  FT_Glyph glyph = nullptr;
  ~Bitmap() {
    if (glyph) FT_Done_Glyph(glyph);
  }
  const FT_Bitmap& Pixels() const { return reinterpret_cast<FT_BitmapGlyph>(glyph)->bitmap; }
  int Left() const { return reinterpret_cast<FT_BitmapGlyph>(glyph)->left; }
  int Top() const { return reinterpret_cast<FT_BitmapGlyph>(glyph)->top; }

  // Coverage at a place counted from the glyph's origin, y down.
  int At(int x, int y) const {
    const FT_Bitmap& pixels = Pixels();
    x -= Left();
    y += Top();
    if (x < 0 || y < 0 || x >= static_cast<int>(pixels.width) || y >= static_cast<int>(pixels.rows)) return 0;
    return pixels.buffer[y * pixels.pitch + x];
  }
  // The pixel and all around it are fully covered.
  bool IsInside(int x, int y) const {
    for (int dy = -1; dy <= 1; ++dy)
      for (int dx = -1; dx <= 1; ++dx)
        if (At(x + dx, y + dy) < 255) return false;
    return true;
  }
};

bool Rasterise(FT_Glyph shape, Bitmap& bitmap) {
  // Works on a copy, as Draw may need the shape again for the stroke.
  if (FT_Glyph_Copy(shape, &bitmap.glyph)) return false;
  return !FT_Glyph_To_Bitmap(&bitmap.glyph, FT_RENDER_MODE_NORMAL, nullptr, true);
}

bool Stroke(FT_Glyph shape, float radius, Bitmap& bitmap) {
  FT_Stroker stroker = nullptr;
  if (FT_Stroker_New(Fonts::Get().Library(), &stroker)) return false;
  // The stroker counts in 64ths of a pixel: a radius of 2.5 becomes 160.
  FT_Stroker_Set(stroker, static_cast<FT_Fixed>(radius * 64), FT_STROKER_LINECAP_ROUND, FT_STROKER_LINEJOIN_ROUND, 0);
  bool drawn = !FT_Glyph_Copy(shape, &bitmap.glyph) && !FT_Glyph_Stroke(&bitmap.glyph, stroker, true) &&
               !FT_Glyph_To_Bitmap(&bitmap.glyph, FT_RENDER_MODE_NORMAL, nullptr, true);
  FT_Stroker_Done(stroker);
  return drawn;
}

}  // namespace

GlyphCache& GlyphCache::Get() {
  static GlyphCache cache;
  return cache;
}

const GlyphPicture& GlyphCache::Find(int font, uint32_t glyph, int em, int outline) {
  if (!first_) *this = GlyphCache();  // the first glyph of all, or of another app in this process
  // From the top: 16 bits of font, 24 of glyph, 12 of em and 12 of outline. A larger value would
  // run into its neighbour and could find a wrong picture.
  uint64_t key = static_cast<uint64_t>(font) << 48 | static_cast<uint64_t>(glyph) << 24 |
                 static_cast<uint64_t>(em) << 12 | static_cast<uint64_t>(outline);
  auto found = glyphs_.find(key);
  if (found == glyphs_.end()) {
    // Done before the new glyph is added, so that it can't be dropped itself. The limit is soft:
    // glyphs still in use may exceed it.
    if (pixels_ > kMostPixels) MakeRoom();
    found = glyphs_.emplace(key, Draw(font, glyph, em, outline)).first;
    pixels_ += found->second.place.width * found->second.place.height;
    if (!first_) first_ = found->second.texture;
  }
  found->second.usedAt = Time::Frame();
  return found->second;
}

// What neither this frame nor the last has shown goes; it is drawn again when needed.
void GlyphCache::MakeRoom() {
  // In frame 100, glyphs used in 99 or 100 stay and those last used in 98 go.
  std::erase_if(glyphs_, [](const auto& entry) { return entry.second.usedAt < Time::Frame() - 1; });
  pixels_ = 0;
  for (auto& [key, glyph] : glyphs_) pixels_ += glyph.place.width * glyph.place.height;
  App::OnMainThread(FreeUnusedAssets);
}

GlyphPicture GlyphCache::Draw(int font, uint32_t glyph, int em, int outline) {
  const Font& from = Fonts::Get().At(font);
  FT_Face face = from.face;
  // Also in 64ths: em 40 with a scale of 1.17 gives 2995, about 46.8 pixels.
  FT_Set_Char_Size(face, 0, std::lround(static_cast<float>(em) * from.scale * 64), 0, 0);
  FT_Glyph shape = nullptr;
  if (FT_Load_Glyph(face, glyph, FT_LOAD_NO_HINTING | FT_LOAD_NO_BITMAP) || FT_Get_Glyph(face->glyph, &shape))
    return {};
  Bitmap fill, border;
  // The font's scale is left out, so that an outline is as thick round Arabic letters as round
  // Latin ones: em 40 and outline 50 give 2 pixels.
  float radius = static_cast<float>(em * outline) / 1000;
  bool drawn = Rasterise(shape, fill) && (outline == 0 || Stroke(shape, radius, border));
  FT_Done_Glyph(shape);
  const Bitmap& shown = outline ? border : fill;
  if (!drawn || shown.Pixels().width == 0 || shown.Pixels().rows == 0) return {};

  int width = static_cast<int>(shown.Pixels().width) + 2 * kGap,
      height = static_cast<int>(shown.Pixels().rows) + 2 * kGap;
  // Moved out by the gap, where At gives 0, so the loops below make the clear border by
  // themselves.
  int left = shown.Left() - kGap, top = shown.Top() + kGap;
  std::vector<uint8_t> rgba(static_cast<size_t>(width * height * 4), 255);
  uint8_t* alpha = rgba.data() + 3;
  for (int y = -top; y < height - top; ++y) {
    for (int x = left; x < left + width; ++x, alpha += 4) {
      int coverage = shown.At(x, y);
      // Hollow where the letter covers it, so that the outline doesn't show through a letter that fades.
      if (outline && coverage > 0 && fill.IsInside(x, y)) coverage = 0;
      *alpha = static_cast<uint8_t>(coverage);
    }
  }
  // For a bitmap with Top 10 and 12 rows, top is 11 and height 14, so the lower edge is at -3, y
  // up.
  Rect place{static_cast<float>(left), static_cast<float>(top - height), static_cast<float>(width),
             static_cast<float>(height)};
  return {Texture::FromPixels(width, height, rgba, "glyph"), place};
}

}  // namespace lumo
