#include "engine/draw/seen_parts.h"

#include "engine/draw/picture.h"

namespace lumo {

namespace {

enum class Kind { Clear, Mixed, Hiding };

struct Cells {
  Kind kind;
  int x, y, right, bottom;
};

constexpr int kCell = 32;
constexpr int kAround = 4;  // smoothing mixes these pixels in, where the picture is drawn smaller

Kind KindOf(const Picture& picture, int column, int row) {
  const int left = std::max(0, column * kCell - kAround), top = std::max(0, row * kCell - kAround),
            right = std::min(picture.Width(), (column + 1) * kCell + kAround),
            bottom = std::min(picture.Height(), (row + 1) * kCell + kAround);
  uint8_t all = 255, any = 0;
  for (int y = top; y < bottom; ++y) {
    const uint8_t* alpha = picture.Bytes(0) + (static_cast<size_t>(y) * static_cast<size_t>(picture.Width())) * 4 + 3;
    for (int x = left; x < right; ++x) {
      all &= alpha[4 * x];
      any |= alpha[4 * x];
    }
  }
  return any == 0 ? Kind::Clear : all == 255 ? Kind::Hiding : Kind::Mixed;
}

// Neighbours of one kind are one, and so are those of the next row that reach as far.
void AddRow(const Picture& picture, int row, std::vector<Cells>& parts) {
  std::vector<Cells> runs;
  for (int column = 0; column * kCell < picture.Width(); ++column) {
    const Kind kind = KindOf(picture, column, row);
    if (runs.empty() || runs.back().kind != kind) runs.push_back({kind, column, row, column, row + 1});
    ++runs.back().right;
  }
  for (const Cells& run : runs) {
    const auto above = std::ranges::find_if(parts, [&](const Cells& part) {
      return part.kind == run.kind && part.x == run.x && part.right == run.right && part.bottom == row;
    });
    above == parts.end() ? parts.push_back(run) : void(++above->bottom);
  }
}

}  // namespace

std::vector<SeenPart> SeenPartsOf(const Picture& picture) {
  std::vector<Cells> parts;
  for (int row = 0; row * kCell < picture.Height(); ++row) AddRow(picture, row, parts);
  const auto width = static_cast<float>(picture.Width()), height = static_cast<float>(picture.Height());
  auto share = [](int cells, float size) { return std::min(1.0f, static_cast<float>(cells * kCell) / size); };
  std::vector<SeenPart> seen;
  for (const Cells& part : parts) {
    if (part.kind == Kind::Clear) continue;
    seen.push_back({{share(part.x, width), share(part.y, height)},
                    {share(part.right, width), share(part.bottom, height)},
                    part.kind == Kind::Hiding});
  }
  std::ranges::stable_partition(seen, &SeenPart::hides);
  return seen;
}

}  // namespace lumo
