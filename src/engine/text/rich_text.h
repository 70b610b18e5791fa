#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/math.h"

namespace lumo {

struct TextStyle {
  bool bold = false, italic = false;
  float size = 1;  // share of the label's font size, or world units
  bool sizeIsShare = true;
  bool hasColor = false;  // else the label's own
  Color color;
  int link = -1;
};

// A label's text without its tags, and how each character is to look.
struct RichText {
  std::u32string characters;
  std::vector<uint16_t> styleOf;  // one for each character
  std::vector<TextStyle> styles;
  int links = 0;

  const TextStyle& StyleOf(size_t character) const { return styles[styleOf[character]]; }
};

RichText ParseRichText(std::string_view text, bool withTags);

}  // namespace lumo
