#pragma once

#include <cstdint>
#include <vector>

#include "engine/core/math.h"
#include "engine/text/rich_text.h"

namespace lumo {

// Lengths are shares of the em, so that a text is shaped once for all sizes.
struct ShapedGlyph {
  int font = 0;
  uint32_t id = 0;
  int character = 0;  // the first of those it stands for
  float advance = 0;
  Vec2 offset;
  Rect ink;  // around its own origin
};

// Characters that share font, script and direction.
struct ShapedRun {
  int start = 0, end = 0;
  uint8_t level = 0;                    // odd: from right to left
  bool joined = false;                  // letters touch: no space may be put between them
  size_t firstGlyph = 0, endGlyph = 0;  // from left to right
};

struct ShapedParagraph {
  int start = 0, end = 0;  // without the line break
  uint8_t level = 0;
  size_t firstRun = 0, endRun = 0;
};

struct ShapedText {
  std::vector<ShapedGlyph> glyphs;
  std::vector<ShapedRun> runs;
  std::vector<ShapedParagraph> paragraphs;
};

ShapedText Shape(const RichText& text, bool bold, const std::string& language);

}  // namespace lumo
