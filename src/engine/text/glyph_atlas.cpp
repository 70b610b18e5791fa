/*
 * Draws glyphs as white pixels with their coverage as alpha and packs them into shared texture
 * pages. Find looks a glyph up by font, number, size and outline; if it is new, Draw makes its
 * coverage with FreeType and Store copies that into a spot from FindRoom. When the pages are full,
 * FindRoom drops the glyphs not used in this frame. So a reference from Find should not be kept
 * beyond the frame in which it was asked for.
 */
#include "engine/text/glyph_atlas.h"

#include <ft2build.h>
#include FT_FREETYPE_H
#include FT_GLYPH_H
#include FT_OUTLINE_H
#include FT_STROKER_H

#include "engine/text/fonts.h"
#include "engine/time/time.h"

namespace lumo {
namespace {

constexpr int kPageSize = 1024;
constexpr int kPages = 4;  // more only when one frame needs them
constexpr int kGap = 2;    // clear pixels round each glyph, so that no neighbour shines in, halved in size too

struct Bitmap {
  // An outline at first, a bitmap after FT_Glyph_To_Bitmap; the accessors below need the bitmap.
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
    // Top counts upwards from the origin to the first row: with Top 10, y = -10 is row 0.
    y += Top();
    if (x < 0 || y < 0 || x >= static_cast<int>(pixels.width) || y >= static_cast<int>(pixels.rows)) return 0;
    return pixels.buffer[y * pixels.pitch + x];
  }
  // The pixel and all around it are fully covered.
  bool IsInside(int x, int y) const {
    // Asking the neighbours as well keeps the outline one pixel under the letter's rim, so that no
    // gap shows at its soft edge.
    for (int dy = -1; dy <= 1; ++dy)
      for (int dx = -1; dx <= 1; ++dx)
        if (At(x + dx, y + dy) < 255) return false;
    return true;
  }
};

bool Rasterise(FT_Glyph shape, Bitmap& bitmap) {
  if (FT_Glyph_Copy(shape, &bitmap.glyph)) return false;
  return !FT_Glyph_To_Bitmap(&bitmap.glyph, FT_RENDER_MODE_NORMAL, nullptr, true);
}

bool Stroke(FT_Glyph shape, float radius, Bitmap& bitmap) {
  FT_Stroker stroker = nullptr;
  if (FT_Stroker_New(Fonts::Get().Library(), &stroker)) return false;
  FT_Stroker_Set(stroker, static_cast<FT_Fixed>(radius * 64), FT_STROKER_LINECAP_ROUND, FT_STROKER_LINEJOIN_ROUND, 0);
  bool drawn = !FT_Glyph_Copy(shape, &bitmap.glyph) && !FT_Glyph_Stroke(&bitmap.glyph, stroker, true) &&
               !FT_Glyph_To_Bitmap(&bitmap.glyph, FT_RENDER_MODE_NORMAL, nullptr, true);
  FT_Stroker_Done(stroker);
  return drawn;
}

}  // namespace

GlyphAtlas::GlyphAtlas() : packer_(kPageSize) {}

GlyphAtlas& GlyphAtlas::Get() {
  static GlyphAtlas atlas;
  return atlas;
}

const AtlasGlyph& GlyphAtlas::Find(int font, uint32_t glyph, int em, int outline) {
  if (!pages_.empty() && !pages_[0]) *this = GlyphAtlas();  // another app began in this process
  // The fields must not overlap: em and outline have 12 bits and need to stay below 4096, the
  // glyph has 24.
  uint64_t key = static_cast<uint64_t>(font) << 48 | static_cast<uint64_t>(glyph) << 24 |
                 static_cast<uint64_t>(em) << 12 | static_cast<uint64_t>(outline);
  auto found = glyphs_.find(key);
  if (found == glyphs_.end()) {
    // Stored before it is added, so the clearing in FindRoom can't touch it. Blanks and failures
    // are kept too, which saves trying them again at the next call.
    AtlasGlyph stored = Store(Draw(font, glyph, em, outline));
    found = glyphs_.emplace(key, stored).first;
  }
  found->second.usedAt = Time::Frame();
  return found->second;
}

GlyphAtlas::Picture GlyphAtlas::Draw(int font, uint32_t glyph, int em, int outline) {
  FT_Face face = Fonts::Get().At(font).face;
  FT_Set_Pixel_Sizes(face, 0, static_cast<FT_UInt>(em));
  FT_Glyph shape = nullptr;
  if (FT_Load_Glyph(face, glyph, FT_LOAD_NO_HINTING | FT_LOAD_NO_BITMAP) || FT_Get_Glyph(face->glyph, &shape))
    return {};
  Bitmap fill, border;
  // With em 48 and outline 60 this is 2.88 pixels on either side of the letter's edge.
  float radius = static_cast<float>(em * outline) / 1000;
  bool drawn = Rasterise(shape, fill) && (outline == 0 || Stroke(shape, radius, border));
  FT_Done_Glyph(shape);
  if (!drawn) return {};

  const Bitmap& shown = outline ? border : fill;
  Picture picture{
      static_cast<int>(shown.Pixels().width), static_cast<int>(shown.Pixels().rows), shown.Left(), shown.Top(), {}};
  picture.coverage.reserve(static_cast<size_t>(picture.width * picture.height));
  for (int y = -picture.top; y < picture.height - picture.top; ++y) {
    for (int x = picture.left; x < picture.left + picture.width; ++x) {
      // Hollow where the letter covers it, so that the outline doesn't show through a letter that fades.
      bool covered = outline && fill.IsInside(x, y);
      picture.coverage.push_back(covered ? 0 : static_cast<uint8_t>(shown.At(x, y)));
    }
  }
  return picture;
}

AtlasGlyph GlyphAtlas::Store(const Picture& picture) {
  if (picture.width == 0 || picture.height == 0) return {};
  // A gap on both sides, rounded up to even: 13 pixels become 18, 1020 become 1024, and 1021 no
  // longer fit a page.
  auto withGap = [](int pixels) { return (pixels + 2 * kGap + 1) / 2 * 2; };
  int width = withGap(picture.width), height = withGap(picture.height);
  if (width > kPageSize || height > kPageSize) return {};

  // The colour is white even where alpha is 0, so that filtering brings in no dark rim. The border
  // is written too and so wipes what an earlier glyph left in the spot.
  std::vector<uint8_t> rgba(static_cast<size_t>(width * height * 4), 255);
  for (size_t i = 3; i < rgba.size(); i += 4) rgba[i] = 0;
  for (int row = 0; row < picture.height; ++row) {
    for (int column = 0; column < picture.width; ++column) {
      rgba[static_cast<size_t>(((row + kGap) * width + column + kGap) * 4 + 3)] =
          picture.coverage[static_cast<size_t>(row * picture.width + column)];
    }
  }

  // The clear border is drawn too: it makes soft edges where the outermost pixels are full.
  AtlasGlyph glyph;
  glyph.spot = FindRoom(width, height);
  Texture& page = *pages_[static_cast<size_t>(glyph.spot.page)];
  page.SetPixels(glyph.spot.x, glyph.spot.y, width, height, rgba);
  glyph.texture = &page;
  // The lower edge is counted with y up: top 10 and 13 rows give a height of 18 and 10 + 2 - 18 =
  // -6.
  glyph.place = {static_cast<float>(picture.left - kGap), static_cast<float>(picture.top + kGap - height),
                 static_cast<float>(width), static_cast<float>(height)};
  auto share = [](int pixels) { return static_cast<float>(pixels) / kPageSize; };
  glyph.uv = {share(glyph.spot.x), share(glyph.spot.y + height), share(width), -share(height)};
  return glyph;
}

PagePacker::Spot GlyphAtlas::FindRoom(int width, int height) {
  PagePacker::Spot spot = packer_.Take(width, height);
  if (spot.page >= kPages) {
    packer_.Free(spot);
    std::erase_if(glyphs_, [this](const auto& entry) {
      // Glyphs of this frame may already be in use for drawing, so their pixels stay; if that
      // leaves no room, a further page is added below.
      if (entry.second.usedAt == Time::Frame()) return false;
      if (entry.second.texture) packer_.Free(entry.second.spot);
      return true;
    });
    spot = packer_.Take(width, height);
  }
  // Counts on the packer to number pages without a gap, so that a number equal to the count means
  // a new page.
  if (spot.page == static_cast<int>(pages_.size())) {
    std::vector<uint8_t> clear(static_cast<size_t>(kPageSize * kPageSize * 4));
    pages_.push_back(Texture::FromPixels(kPageSize, kPageSize, clear, "glyphs " + std::to_string(spot.page)));
  }
  return spot;
}

}  // namespace lumo
