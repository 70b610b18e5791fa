#include "engine/text/label.h"

#include "engine/draw/draw_list.h"
#include "engine/text/glyph_cache.h"
#include "engine/text/text_layout.h"
#include "engine/ui/rect_transform.h"

namespace lumo {
namespace {

constexpr float kSlant = 0.2f;  // of <i>: there are no italic fonts
constexpr float kUsualPixelsPerUnit = 100;

// Few sizes for large letters, where a pixel more or less isn't seen.
int GlyphSize(float pixels) {
  int size = std::clamp(static_cast<int>(std::lround(pixels)), 1, GlyphCache::kLargestEm);
  int step = size <= 48 ? 1 : size <= 96 ? 2 : size <= 192 ? 4 : 8;
  return (size + step - 1) / step * step;
}

void SetCorners(Vec2 corners[4], const Rect& rect) {
  corners[0] = rect.Min();
  corners[1] = {rect.x + rect.width, rect.y};
  corners[2] = rect.Max();
  corners[3] = {rect.x, rect.y + rect.height};
}

// The letter's moved corners carry all that is drawn of it along, outline and accents too.
Vec2 MovedWith(const Label::Character& character, const Rect& ink, Vec2 point) {
  const Vec2* by = character.offsets;
  if (by[0] == Vec2() && by[1] == Vec2() && by[2] == Vec2() && by[3] == Vec2()) return point;
  float x = (point.x - ink.x) / ink.width, y = (point.y - ink.y) / ink.height;
  return point + (by[0] * (1 - x) + by[1] * x) * (1 - y) + (by[3] * (1 - x) + by[2] * x) * y;
}

}  // namespace

// Shaped when the text changes, placed again when only its room does.
struct Label::Layout {
  std::string text, language;
  bool rich = true, bold = false;
  TextFrame frame;
  RichText richText;
  ShapedText shaped;
  PlacedText placed;
  std::vector<Character> characters;
  float wantedPixels = 0, glyphPixels = 0;  // of an em
  bool isNew = true;                        // which characters are blanks isn't known yet

  void Update(const Label& label) {
    bool sameText = text == label.text && rich == label.rich && bold == label.bold && language == Texts::Language();
    TextFrame newFrame = FrameOf(label);
    if (sameText && frame == newFrame) return;
    frame = newFrame;
    if (!sameText) ShapeText(label);
    isNew |= !sameText;
    const bool hasInk = frame.fontSize > 0;  // not yet, while it grows from nothing
    placed = PlaceText(richText, shaped, frame);
    for (size_t i = 0; i < characters.size(); ++i) {
      characters[i].line = placed.lines[i];
      SetCorners(characters[i].corners, placed.inks[i].width > 0 ? placed.inks[i] : placed.cells[i]);
      if (isNew && hasInk) characters[i].visible = placed.inks[i].width > 0;
    }
    if (hasInk) isNew = false;
  }

  // Text at rest is drawn from glyphs of its exact size; while it grows or shrinks it borrows from a few sizes.
  float GlyphPixels(float wanted) {
    bool rests = wantedPixels == 0 || std::abs(wanted - wantedPixels) < wanted * 0.005f;
    wantedPixels = wanted;
    if (rests) return glyphPixels = wanted;
    if (glyphPixels >= wanted * 0.8f && glyphPixels <= wanted * 2) return glyphPixels;
    return glyphPixels = std::exp2(std::ceil(std::log2(wanted) * 2) / 2);
  }

 private:
  // In the middle, lines of one length look calmer than a lone word below the others. But what is being typed, which is
  // never rich, would jump from line to line.
  static TextFrame FrameOf(const Label& label) {
    auto* rect = dynamic_cast<const RectTransform*>(label.transform);
    return {rect ? rect->LocalRect() : Rect::Around({}, label.area),
            label.fontSize,
            label.minFontSize,
            label.bestFit,
            label.wrap,
            label.align,
            label.anchor,
            label.lineSpacing,
            label.letterSpacing,
            label.rich && label.align == TextAlign::Center};
  }

  void ShapeText(const Label& label) {
    text = label.text;
    rich = label.rich;
    bold = label.bold;
    language = Texts::Language();
    richText = ParseRichText(text, rich);
    shaped = Shape(richText, bold, language);
    characters.assign(richText.characters.size(), {});
    for (size_t i = 0; i < characters.size(); ++i) characters[i].code = richText.characters[i];
  }
};

Label::Label() = default;
Label::~Label() = default;

Label::Layout& Label::Laid() const {
  if (!layout_) layout_ = std::make_unique<Layout>();
  layout_->Update(*this);
  return *layout_;
}

std::vector<Label::Character>& Label::Characters() { return Laid().characters; }
Vec2 Label::TextSize() const { return Laid().placed.bounds.Size(); }
float Label::ShownFontSize() const { return Laid().placed.fontSize; }

int Label::LinkIndexAt(Vec2 worldPoint) const {
  const Layout& laid = Laid();
  Vec2 point = transform->ToLocal(worldPoint);
  for (size_t i = 0; i < laid.placed.cells.size(); ++i) {
    int link = laid.richText.StyleOf(i).link;
    if (link >= 0 && laid.placed.cells[i].Contains(point)) return link;
  }
  return -1;
}

Rect Label::LocalBounds() const {
  Rect bounds = Laid().placed.bounds;
  float edge = std::max(outlineWidth, 0.0f) * ShownFontSize();
  return {bounds.x - edge, bounds.y - edge, bounds.width + 2 * edge, bounds.height + 2 * edge};
}

void Label::Draw(DrawList& list) {
  if (text.empty() || fontSize <= 0) return;
  Layout& laid = Laid();
  const Affine& world = transform->World();
  float scale = std::max(world.axisX.Length(), world.axisY.Length());
  float pixelsPerUnit = list.pixelsPerUnit > 0 ? list.pixelsPerUnit : kUsualPixelsPerUnit;
  float wanted = laid.placed.em * scale * pixelsPerUnit;
  if (wanted <= 0) return;
  float pixels = laid.GlyphPixels(wanted);
  if (outlineWidth > 0 && outlineColor.a > 0) DrawGlyphs(list, pixels, true);
  DrawGlyphs(list, pixels, false);
}

void Label::DrawGlyphs(DrawList& list, float pixels, bool outline) const {
  const Layout& laid = *layout_;
  const PlacedText& placed = laid.placed;
  const Affine& world = transform->World();
  float thousandths = outline ? std::min(outlineWidth * placed.fontSize / placed.em * 1000, 500.0f) : 0;
  for (const PlacedGlyph& glyph : placed.glyphs) {
    auto index = static_cast<size_t>(glyph.character);
    const Character& character = laid.characters[index];
    if (!character.visible) continue;
    int em = GlyphSize(pixels * glyph.em / placed.em);
    const GlyphPicture& picture = GlyphCache::Get().Find(glyph.font, glyph.id, em, static_cast<int>(thousandths));
    if (!picture.texture) continue;

    const TextStyle& style = laid.richText.StyleOf(index);
    float unitsPerPixel = glyph.em / static_cast<float>(em);
    Vec2 corners[4];
    SetCorners(corners,
               {glyph.origin.x + picture.place.x * unitsPerPixel, glyph.origin.y + picture.place.y * unitsPerPixel,
                picture.place.width * unitsPerPixel, picture.place.height * unitsPerPixel});
    for (Vec2& corner : corners) {
      if (style.italic) corner.x += kSlant * (corner.y - glyph.origin.y);
      corner = world.Apply(MovedWith(character, placed.inks[index], corner));
    }
    Color tint = style.hasColor ? style.color.WithAlpha(style.color.a * color.a) : color;
    tint = outline ? outlineColor.WithAlpha(outlineColor.a * color.a * character.color.a) : tint * character.color;
    list.Quad(&*picture.texture, corners, {0, 1, 1, -1}, tint);  // the picture's top row comes first
  }
}

REGISTER_TYPE(Label)

}  // namespace lumo
