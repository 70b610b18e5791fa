#pragma once

#include <vector>

#include "engine/text/label.h"
#include "engine/text/shaping.h"

namespace lumo {

// All but the text itself that decides where its letters go.
struct TextFrame {
  Rect area;  // a width or height of 0 sets no limit there
  float fontSize = 1, minFontSize = 0;
  bool bestFit = false, wrap = true;
  TextAlign align = TextAlign::Center;
  TextAnchor anchor = TextAnchor::Middle;
  float lineSpacing = 1, letterSpacing = 0;
  bool balanced = false;  // as narrow as it can be without another line

  bool operator==(const TextFrame&) const = default;
};

struct PlacedGlyph {
  int font = 0;
  uint32_t id = 0;
  int character = 0;
  Vec2 origin;  // on the line the letters stand on
  float em = 0;
};

struct PlacedText {
  float fontSize = 0;  // after best fit
  float em = 0;        // of that size
  Rect bounds;
  std::vector<PlacedGlyph> glyphs;
  // For each character:
  std::vector<int> lines;
  std::vector<Rect> cells;  // from letter to letter, as high as the line
  std::vector<Rect> inks;   // around what is drawn; empty for blanks
};

PlacedText PlaceText(const RichText& text, const ShapedText& shaped, const TextFrame& frame);

}  // namespace lumo
