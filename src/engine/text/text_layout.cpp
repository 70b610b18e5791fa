#include "engine/text/text_layout.h"

#include "engine/text/fonts.h"

namespace lumo {
namespace {

constexpr int kFitSteps = 12;

bool IsBlank(char32_t character) {
  return character == ' ' || character == '\t' || character == 0x200B || character == 0x3000;
}

bool MayBreakAfter(char32_t character) {
  return IsBlank(character) || character == '-' || character == 0x2010 || character == 0x2013 || character == 0x2014;
}

struct Line {
  int start = 0, end = 0;
  int inkEnd = 0;   // without the blanks that hang over its end
  float width = 0;  // up to there, in ems
  size_t paragraph = 0;
  float size = 1;  // of its largest letters, as a share of the font size
  float step = 1;  // to the next line: more where a font's letters are enlarged
};

struct Lines {
  std::vector<Line> lines;
  float width = 0;   // in ems
  float height = 0;  // shares of the font size
  bool cutWords = false;
};

// A stretch of a line that runs one way.
struct Piece {
  const ShapedRun* run;
  int start, end;
  uint8_t level;
};

class Placer {
 public:
  Placer(const RichText& text, const ShapedText& shaped, const TextFrame& frame)
      : text_(text), shaped_(shaped), frame_(frame), lineHeight_(Fonts::Get().Ascent() + Fonts::Get().Descent()) {
    MeasureCharacters();
  }

  PlacedText Place() {
    result_.fontSize = FittingSize();
    result_.em = result_.fontSize / lineHeight_;
    Lines lines = BalancedLines(result_.fontSize);
    size_t count = text_.characters.size();
    result_.lines.resize(count);
    result_.cells.resize(count);
    result_.inks.resize(count);
    result_.glyphs.reserve(shaped_.glyphs.size());

    Vec2 size = SizeOf(lines, result_.fontSize);
    result_.bounds = {Aligned(frame_.area.x, frame_.area.width, size.x), Bottom(size.y), size.x, size.y};
    float top = result_.bounds.y + size.y;
    for (size_t i = 0; i < lines.lines.size(); ++i) {
      const Line& line = lines.lines[i];
      PlaceLine(line, static_cast<int>(i), top);
      top -= line.step * result_.fontSize * frame_.lineSpacing;
    }
    PlaceWhatHasNoGlyph();
    return std::move(result_);
  }

 private:
  float SizeShare(int character) const {
    const TextStyle& style = text_.StyleOf(static_cast<size_t>(character));
    if (style.sizeIsShare) return style.size;
    return frame_.fontSize > 0 ? style.size / frame_.fontSize : 0;
  }

  void MeasureCharacters() {
    advances_.resize(text_.characters.size());
    scales_.resize(text_.characters.size(), 1);
    for (const ShapedRun& run : shaped_.runs) {
      float spacing = run.joined ? 0 : frame_.letterSpacing * lineHeight_;
      int last = -1;
      for (size_t i = run.firstGlyph; i < run.endGlyph; ++i) {
        const ShapedGlyph& glyph = shaped_.glyphs[i];
        float space = glyph.character == last ? 0 : spacing;
        last = glyph.character;
        advances_[static_cast<size_t>(last)] += (glyph.advance + space) * SizeShare(last);
        scales_[static_cast<size_t>(last)] = Fonts::Get().At(glyph.font).scale;
      }
    }
  }

  float FittingSize() const {
    if (!frame_.bestFit || frame_.minFontSize >= frame_.fontSize || Fits(frame_.fontSize)) return frame_.fontSize;
    float fits = frame_.minFontSize, tooBig = frame_.fontSize;
    for (int i = 0; i < kFitSteps; ++i) {
      float middle = (fits + tooBig) / 2;
      (Fits(middle) ? fits : tooBig) = middle;
    }
    return fits;
  }

  bool Fits(float fontSize) const {
    Lines lines = BreakLines(fontSize);
    Vec2 size = SizeOf(lines, fontSize);
    return !lines.cutWords && (frame_.area.width <= 0 || size.x <= frame_.area.width) &&
           (frame_.area.height <= 0 || size.y <= frame_.area.height);
  }

  Vec2 SizeOf(const Lines& lines, float fontSize) const {
    return {lines.width * fontSize / lineHeight_, lines.height * fontSize};
  }

  Lines BalancedLines(float fontSize) const {
    constexpr int kSteps = 8;
    Lines lines = BreakLines(fontSize);
    if (!frame_.balanced || lines.lines.size() == shaped_.paragraphs.size()) return lines;
    float tooNarrow = lines.width / 2;
    for (int i = 0; i < kSteps; ++i) {
      float room = (tooNarrow + lines.width) / 2;
      Lines narrower = BreakLinesWithin(room);
      if (narrower.cutWords || narrower.lines.size() > lines.lines.size()) {
        tooNarrow = room;
      } else {
        lines = std::move(narrower);
      }
    }
    return lines;
  }

  Lines BreakLines(float fontSize) const {
    // A hair more than the area: a label as wide as its text must not break it.
    float room = frame_.wrap && frame_.area.width > 0 ? frame_.area.width * 1.0001f * lineHeight_ / fontSize : 1e9f;
    return BreakLinesWithin(room);
  }

  Lines BreakLinesWithin(float room) const {
    Lines lines;
    for (size_t i = 0; i < shaped_.paragraphs.size(); ++i) {
      int at = shaped_.paragraphs[i].start;
      do {
        at = AddLine(lines, i, at, room);
      } while (at < shaped_.paragraphs[i].end);
    }
    for (size_t i = 0; i < lines.lines.size(); ++i) {
      bool isLast = i + 1 == lines.lines.size();
      lines.width = std::max(lines.width, lines.lines[i].width);
      lines.height += isLast ? lines.lines[i].size : lines.lines[i].step * frame_.lineSpacing;
    }
    return lines;
  }

  // Takes as many words as fit, or the part of a word that does.
  int AddLine(Lines& lines, size_t paragraph, int start, float room) const {
    int paragraphEnd = shaped_.paragraphs[paragraph].end;
    int end = start, lastBreak = start;
    float width = 0;
    for (; end < paragraphEnd; ++end) {
      char32_t character = text_.characters[static_cast<size_t>(end)];
      float next = width + advances_[static_cast<size_t>(end)];
      if (next > room && !IsBlank(character) && end > start) break;
      width = next;
      if (MayBreakAfter(character)) lastBreak = end + 1;
    }
    if (end < paragraphEnd && lastBreak > start) {
      end = lastBreak;
    } else if (end < paragraphEnd) {
      lines.cutWords = true;
    }
    lines.lines.push_back(Measured({start, end, end, 0, paragraph, 0, 0}));
    if (lines.lines.back().width > room) lines.cutWords = true;
    return end;
  }

  Line Measured(Line line) const {
    while (line.inkEnd > line.start && IsBlank(text_.characters[static_cast<size_t>(line.inkEnd - 1)])) --line.inkEnd;
    for (int i = line.start; i < line.inkEnd; ++i) line.width += advances_[static_cast<size_t>(i)];
    for (int i = line.start; i < line.end; ++i) {
      line.size = std::max(line.size, SizeShare(i));
      line.step = std::max(line.step, SizeShare(i) * scales_[static_cast<size_t>(i)]);
    }
    if (line.start == line.end) line.size = line.step = 1;
    return line;
  }

  float Aligned(float start, float room, float width) const {
    if (frame_.align == TextAlign::Left) return start;
    return start + (room - width) * (frame_.align == TextAlign::Right ? 1.0f : 0.5f);
  }
  float Bottom(float height) const {
    if (frame_.anchor == TextAnchor::Bottom) return frame_.area.y;
    return frame_.area.y + (frame_.area.height - height) * (frame_.anchor == TextAnchor::Top ? 1.0f : 0.5f);
  }

  void PlaceLine(const Line& line, int number, float top) {
    float height = line.size * result_.fontSize;
    Vec2 pen{Aligned(frame_.area.x, frame_.area.width, line.width * result_.em),
             top - height * Fonts::Get().Ascent() / lineHeight_};
    if (shaped_.paragraphs[line.paragraph].level % 2) pen.x -= WidthOf(line.inkEnd, line.end) * result_.em;
    Rect cell{pen.x, top - height, 0, height};
    bool endsInBreak =
        line.end == shaped_.paragraphs[line.paragraph].end && line.paragraph + 1 < shaped_.paragraphs.size();
    for (int i = line.start; i < line.end + endsInBreak; ++i) result_.lines[static_cast<size_t>(i)] = number;
    for (const Piece& piece : PiecesFromLeft(line)) PlacePiece(piece, pen, cell);
  }

  float WidthOf(int start, int end) const {
    float width = 0;
    for (int i = start; i < end; ++i) width += advances_[static_cast<size_t>(i)];
    return width;
  }

  std::vector<Piece> PiecesFromLeft(const Line& line) const {
    const ShapedParagraph& paragraph = shaped_.paragraphs[line.paragraph];
    std::vector<Piece> pieces;
    int highest = 0;
    auto add = [&](const ShapedRun& run, int start, int end, uint8_t level) {
      if (start >= end) return;
      pieces.push_back({&run, start, end, level});
      highest = std::max<int>(highest, level);
    };
    for (size_t i = paragraph.firstRun; i < paragraph.endRun; ++i) {
      const ShapedRun& run = shaped_.runs[i];
      add(run, std::max(run.start, line.start), std::min(run.end, line.inkEnd), run.level);
      // Blanks at the end of a line go where the paragraph goes.
      add(run, std::max(run.start, line.inkEnd), std::min(run.end, line.end), paragraph.level);
    }
    for (int level = highest; level > 0; --level) ReverseFrom(pieces, level);
    return pieces;
  }

  static void ReverseFrom(std::vector<Piece>& pieces, int level) {
    for (auto first = pieces.begin(); first != pieces.end();) {
      if (first->level < level) {
        ++first;
        continue;
      }
      auto last = std::find_if(first, pieces.end(), [level](const Piece& piece) { return piece.level < level; });
      std::reverse(first, last);
      first = last;
    }
  }

  void PlacePiece(const Piece& piece, Vec2& pen, Rect& cell) {
    int last = -1;
    for (size_t i = piece.run->firstGlyph; i < piece.run->endGlyph; ++i) {
      const ShapedGlyph& glyph = shaped_.glyphs[i];
      if (glyph.character < piece.start || glyph.character >= piece.end) continue;
      auto character = static_cast<size_t>(glyph.character);
      if (glyph.character != last) {
        cell.x += cell.width;
        cell.width = advances_[character] * result_.em;
        pen.x = cell.x;
        result_.cells[character] = cell;
        last = glyph.character;
      }
      float em = SizeShare(glyph.character) * result_.em;
      Vec2 origin = pen + glyph.offset * em;
      pen.x += glyph.advance * em;
      if (glyph.ink.width <= 0 || em <= 0) continue;
      result_.glyphs.push_back({glyph.font, glyph.id, glyph.character, origin, em});
      Rect ink{origin.x + glyph.ink.x * em, origin.y + glyph.ink.y * em, glyph.ink.width * em, glyph.ink.height * em};
      Rect& all = result_.inks[character];
      all = all.width > 0 ? all.Union(ink) : ink;
    }
  }

  // Line breaks, and letters that are drawn as one with the letter before.
  void PlaceWhatHasNoGlyph() {
    for (size_t i = 1; i < result_.cells.size(); ++i) {
      if (result_.cells[i].height > 0) continue;
      const Rect& before = result_.cells[i - 1];
      result_.cells[i] = {before.x + before.width, before.y, 0, before.height};
    }
  }

  const RichText& text_;
  const ShapedText& shaped_;
  const TextFrame& frame_;
  float lineHeight_;             // in ems
  std::vector<float> advances_;  // of each character, in ems
  std::vector<float> scales_;    // of each character's font
  PlacedText result_;
};

}  // namespace

PlacedText PlaceText(const RichText& text, const ShapedText& shaped, const TextFrame& frame) {
  return Placer(text, shaped, frame).Place();
}

}  // namespace lumo
