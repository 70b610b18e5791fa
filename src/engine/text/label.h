#pragma once

#include <optional>

#include "engine/draw/renderer.h"

namespace lumo {

enum class TextAlign { Left, Center, Right };
enum class TextAnchor { Top, Middle, Bottom };

// Rich text in the world and in the UI: <b>, <i>, <color=#ff8800>, <size=120%>, <link=id>, <br>. What is no such tag is
// shown as it stands. Arabic runs from the right; left and right of `align` are always those of the screen.
class Label : public Renderer {
  FIELDS(Renderer, text, fontSize, area, align, anchor, wrap, bestFit, minFontSize, outlineColor, outlineWidth,
         lineSpacing, letterSpacing, bold, rich)
 public:
  std::string text;
  float fontSize = 1;  // world units from line to line; 0 draws nothing
  Vec2 area;           // zero: as much as the text needs; in the UI the rectangle's size
  TextAlign align = TextAlign::Center;
  TextAnchor anchor = TextAnchor::Middle;
  bool wrap = true;
  bool bestFit = false;  // shrinks down to minFontSize until the text fits its area
  float minFontSize = 0.2f;
  Color outlineColor{0, 0, 0, 1};
  float outlineWidth = 0;  // share of the font size
  float lineSpacing = 1;
  float letterSpacing = 0;  // added after each letter, share of the font size; joined scripts stay joined
  bool bold = false;
  bool rich = true;

  struct Character {
    char32_t code = 0;
    int line = 0;
    Vec2 corners[4];      // local, from the lower left, counter-clockwise
    Vec2 offsets[4];      // added by whoever animates the text; kept until the text changes
    Color color;          // multiplied; kept like the offsets
    bool visible = true;  // blanks are not
  };
  // Laid out on request; stays valid until the text, size or area changes.
  std::vector<Character>& Characters();
  Vec2 TextSize() const;
  float ShownFontSize() const;             // what best fit came to
  int LinkIndexAt(Vec2 worldPoint) const;  // counted from the text's first link; -1 when there is none

  Rect LocalBounds() const override;
  void Draw(DrawList& list) override;
  Label();
  ~Label() override;

 private:
  struct Layout;
  Layout& Laid() const;
  void DrawGlyphs(DrawList& list, float pixels, bool outline) const;
  mutable std::unique_ptr<Layout> layout_;
};

// The app's texts by key in the chosen language, from content/texts/<language>.json. content/texts/languages.json lists
// the languages in the order of menus.
class Texts {
 public:
  static std::string Get(std::string_view key);  // else the English text, else the key itself
  static bool Has(std::string_view key);         // in the chosen language
  static std::optional<std::string> Find(std::string_view key, std::string_view language);
  static std::vector<std::string> Languages();             // codes such as "en"
  static std::string LanguageName(std::string_view code);  // as its speakers write it
  static bool IsRightToLeft(std::string_view code);
  static std::string Language();                   // first the device's, or English when we don't speak that
  static void SetLanguage(std::string_view code);  // unknown codes log an error and change nothing
  static Event<>& OnLanguageChanged();
};

}  // namespace lumo
