/*
 * Splits a picture, without its border, into rectangles that are clear, mixed or opaque by their
 * alpha, and returns those that aren't clear as shares of its size. Square cells are judged one by
 * one, joined to runs along a row, and runs of equal extent are joined downward.
 */
#include "engine/draw/seen_parts.h"

#include "engine/draw/picture.h"

namespace lumo {

namespace {

enum class Kind { Clear, Mixed, Hiding };

// Counted in cells, not pixels; right and bottom lie one past the last cell.
struct Cells {
  Kind kind;
  int x, y, right, bottom;
};

constexpr int kCell = 32;
constexpr int kAround = 4;  // smoothing mixes these pixels in, where the picture is drawn smaller

int InnerWidth(const Picture& picture) { return picture.Width() - 2 * picture.Border(); }
int InnerHeight(const Picture& picture) { return picture.Height() - 2 * picture.Border(); }

Kind KindOf(const Picture& picture, int column, int row) {
  const int x = picture.Border() + column * kCell, y = picture.Border() + row * kCell;
  // The margin keeps a cell from hiding when a pixel just beside it isn't opaque. Without a
  // border, column 1 is judged by the pixels 28 to 67, cut off at the picture's edge.
  const int left = std::max(0, x - kAround), right = std::min(picture.Width(), x + kCell + kAround),
            top = std::max(0, y - kAround), bottom = std::min(picture.Height(), y + kCell + kAround);
  // One pass tells the three kinds apart: `any` stays 0 if no alpha has a bit set, and `all` stays
  // 255 if none lacks one.
  uint8_t all = 255, any = 0;
  for (int line = top; line < bottom; ++line) {
    const uint8_t* alpha =
        picture.Bytes(0) + (static_cast<size_t>(line) * static_cast<size_t>(picture.Width())) * 4 + 3;
    for (int at = left; at < right; ++at) {
      all &= alpha[4 * at];
      any |= alpha[4 * at];
    }
  }
  return any == 0 ? Kind::Clear : all == 255 ? Kind::Hiding : Kind::Mixed;
}

// Neighbours of one kind are one, and so are those of the next row that reach as far.
void AddRow(const Picture& picture, int row, std::vector<Cells>& parts) {
  std::vector<Cells> runs;
  for (int column = 0; column * kCell < InnerWidth(picture); ++column) {
    const Kind kind = KindOf(picture, column, row);
    // A run starts with no width, as the line below adds a cell for its first column, too.
    if (runs.empty() || runs.back().kind != kind) runs.push_back({kind, column, row, column, row + 1});
    ++runs.back().right;
  }
  for (const Cells& run : runs) {
    const auto above = std::ranges::find_if(parts, [&](const Cells& part) {
      // The bottom has to be this row, or parts with a gap between them would be joined.
      return part.kind == run.kind && part.x == run.x && part.right == run.right && part.bottom == row;
    });
    above == parts.end() ? parts.push_back(run) : void(++above->bottom);
  }
}

}  // namespace

std::vector<SeenPart> SeenPartsOf(const Picture& picture) {
  std::vector<Cells> parts;
  for (int row = 0; row * kCell < InnerHeight(picture); ++row) AddRow(picture, row, parts);
  const auto width = static_cast<float>(InnerWidth(picture)), height = static_cast<float>(InnerHeight(picture));
  // The last cell may reach past the edge: at 100 pixels, four cells are 128, which is cut to 1.
  auto share = [](int cells, float size) { return std::min(1.0f, static_cast<float>(cells * kCell) / size); };
  std::vector<SeenPart> seen;
  for (const Cells& part : parts) {
    if (part.kind == Kind::Clear) continue;
    seen.push_back({{share(part.x, width), share(part.y, height)},
                    {share(part.right, width), share(part.bottom, height)},
                    part.kind == Kind::Hiding});
  }
  // Stable, so that both halves keep their order from top to bottom.
  std::ranges::stable_partition(seen, &SeenPart::hides);
  return seen;
}

}  // namespace lumo
