#include "engine/text/shaping.h"

#include <fribidi.h>
#include <hb.h>

#include <memory>
#include <set>

#include "engine/core/log.h"
#include "engine/core/per_run.h"
#include "engine/text/fonts.h"

namespace lumo {
namespace {

using Buffer = std::unique_ptr<hb_buffer_t, decltype(&hb_buffer_destroy)>;

std::string CodeName(char32_t character) {
  char name[16];
  std::snprintf(name, sizeof(name), "U+%04X", static_cast<unsigned>(character));
  return name;
}

void TellMissing(char32_t character) {
  static PerRun<std::set<char32_t>> told;
  if (told.insert(character).second) Log::Warning("No font has the character " + CodeName(character));
}

// Blanks, marks and invisible controls go with the text before them.
bool FollowsItsNeighbour(char32_t character) {
  if (character == ' ' || character == 0xA0) return true;
  switch (hb_unicode_general_category(hb_unicode_funcs_get_default(), character)) {
    case HB_UNICODE_GENERAL_CATEGORY_FORMAT:
    case HB_UNICODE_GENERAL_CATEGORY_CONTROL:
    case HB_UNICODE_GENERAL_CATEGORY_ENCLOSING_MARK:
    case HB_UNICODE_GENERAL_CATEGORY_NON_SPACING_MARK:
    case HB_UNICODE_GENERAL_CATEGORY_SPACING_MARK: return true;
    default: return false;
  }
}

class Shaper {
 public:
  Shaper(const RichText& text, bool bold, const std::string& language)
      : text_(text),
        bold_(bold),
        language_(hb_language_from_string(language.c_str(), -1)),
        buffer_(hb_buffer_create(), hb_buffer_destroy) {}

  ShapedText Shape() {
    const std::u32string& characters = text_.characters;
    FindFonts();
    FindScripts();
    for (size_t start = 0;;) {
      size_t end = std::min(characters.find('\n', start), characters.size());
      AddParagraph(static_cast<int>(start), static_cast<int>(end));
      if (end == characters.size()) return std::move(result_);
      start = end + 1;
    }
  }

 private:
  void FindFonts() {
    Fonts& fonts = Fonts::Get();
    fonts_.reserve(text_.characters.size());
    int before = -1;
    bool wasBold = false;
    for (size_t i = 0; i < text_.characters.size(); ++i) {
      char32_t character = text_.characters[i];
      bool bold = bold_ || text_.StyleOf(i).bold;
      bool follows = FollowsItsNeighbour(character);
      int font = fonts.Find(character, bold, follows && bold == wasBold ? before : -1);
      if (font < 0 && follows) font = before;  // invisible, or a mark that is better left out than alone
      if (font < 0 && character != '\n') TellMissing(character);
      fonts_.push_back(font);
      before = font;
      wasBold = bold;
    }
  }

  void AddParagraph(int start, int end) {
    ShapedParagraph paragraph{start, end, 0, result_.runs.size(), 0};
    if (end > start) {
      paragraph.level = FindLevels(start, end - start);
      for (int runStart = start; runStart < end;) {
        int runEnd = runStart + 1;
        while (runEnd < end && IsSameRun(runStart, runEnd, start)) ++runEnd;
        AddRun(runStart, runEnd, levels_[static_cast<size_t>(runStart - start)]);
        runStart = runEnd;
      }
    }
    paragraph.endRun = result_.runs.size();
    result_.paragraphs.push_back(paragraph);
  }

  uint8_t FindLevels(int start, int length) {
    auto count = static_cast<size_t>(length);
    auto* characters = reinterpret_cast<const FriBidiChar*>(text_.characters.data()) + start;
    std::vector<FriBidiCharType> types(count);
    std::vector<FriBidiBracketType> brackets(count);
    levels_.resize(count);
    fribidi_get_bidi_types(characters, length, types.data());
    fribidi_get_bracket_types(characters, length, types.data(), brackets.data());
    FriBidiParType direction = FRIBIDI_PAR_ON;
    if (!fribidi_get_par_embedding_levels_ex(types.data(), brackets.data(), length, &direction, levels_.data())) {
      throw std::bad_alloc();
    }
    return FRIBIDI_IS_RTL(direction) ? 1 : 0;
  }

  // Digits and punctuation take the script before them.
  void FindScripts() {
    scripts_.reserve(text_.characters.size());
    hb_script_t last = HB_SCRIPT_COMMON;
    for (char32_t character : text_.characters) {
      hb_script_t script = hb_unicode_script(hb_unicode_funcs_get_default(), character);
      if (script != HB_SCRIPT_COMMON && script != HB_SCRIPT_INHERITED) last = script;
      scripts_.push_back(last);
    }
  }

  bool IsSameRun(int a, int b, int paragraphStart) const {
    auto first = static_cast<size_t>(a), second = static_cast<size_t>(b), offset = static_cast<size_t>(paragraphStart);
    return fonts_[first] == fonts_[second] && levels_[first - offset] == levels_[second - offset] &&
           scripts_[first] == scripts_[second];
  }

  void AddRun(int start, int end, FriBidiLevel level) {
    ShapedRun run{start, end, static_cast<uint8_t>(level), false, result_.glyphs.size(), 0};
    int font = fonts_[static_cast<size_t>(start)];
    if (font >= 0) {
      hb_script_t script = scripts_[static_cast<size_t>(start)];
      run.joined = script == HB_SCRIPT_ARABIC;
      ShapeRun(run, font, script);
    }
    run.endGlyph = result_.glyphs.size();
    result_.runs.push_back(run);
  }

  void ShapeRun(const ShapedRun& run, int fontIndex, hb_script_t script) {
    hb_buffer_t* buffer = buffer_.get();
    hb_buffer_clear_contents(buffer);
    // The whole text goes along, so that letters join across a change of font.
    hb_buffer_add_utf32(buffer, reinterpret_cast<const uint32_t*>(text_.characters.data()),
                        static_cast<int>(text_.characters.size()), static_cast<unsigned>(run.start),
                        run.end - run.start);
    hb_buffer_set_direction(buffer, run.level % 2 ? HB_DIRECTION_RTL : HB_DIRECTION_LTR);
    hb_buffer_set_script(buffer, script);
    hb_buffer_set_language(buffer, language_);
    const Font& font = Fonts::Get().At(fontIndex);
    // One glyph for each letter, so that each can be moved; Arabic needs its ligatures.
    constexpr hb_feature_t kNoLigatures[] = {
        {HB_TAG('l', 'i', 'g', 'a'), 0, HB_FEATURE_GLOBAL_START, HB_FEATURE_GLOBAL_END},
        {HB_TAG('c', 'l', 'i', 'g'), 0, HB_FEATURE_GLOBAL_START, HB_FEATURE_GLOBAL_END}};
    hb_shape(font.shaping, buffer, kNoLigatures, run.joined ? 0 : 2);

    unsigned count = 0;
    const hb_glyph_info_t* infos = hb_buffer_get_glyph_infos(buffer, &count);
    const hb_glyph_position_t* positions = hb_buffer_get_glyph_positions(buffer, &count);
    float em = font.scale / font.unitsPerEm;
    for (unsigned i = 0; i < count; ++i) {
      if (infos[i].codepoint == 0) continue;  // an accent that the letter's font lacks
      hb_glyph_extents_t ink{};
      hb_font_get_glyph_extents(font.shaping, infos[i].codepoint, &ink);
      auto scaled = [em](hb_position_t units) { return static_cast<float>(units) * em; };
      hb_position_t advance = positions[i].x_advance;
      // Some fonts pull a "V" so near to the word before it that the two look like one.
      if (text_.characters[infos[i].cluster] == ' ')
        advance = std::max(advance, hb_font_get_glyph_h_advance(font.shaping, infos[i].codepoint));
      result_.glyphs.push_back(
          {fontIndex, infos[i].codepoint, static_cast<int>(infos[i].cluster), scaled(advance),
           Vec2{scaled(positions[i].x_offset), scaled(positions[i].y_offset)},
           Rect{scaled(ink.x_bearing), scaled(ink.y_bearing + ink.height), scaled(ink.width), scaled(-ink.height)}});
    }
  }

  const RichText& text_;
  bool bold_;
  hb_language_t language_;
  Buffer buffer_;
  std::vector<int> fonts_;
  std::vector<hb_script_t> scripts_;
  std::vector<FriBidiLevel> levels_;
  ShapedText result_;
};

}  // namespace

ShapedText Shape(const RichText& text, bool bold, const std::string& language) {
  return Shaper(text, bold, language).Shape();
}

}  // namespace lumo
