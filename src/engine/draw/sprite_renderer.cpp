#include <array>

#include "engine/draw/draw_list.h"

namespace lumo {

REGISTER_TYPE(SpriteRenderer)

Vec2 SpriteRenderer::DrawnSize() const {
  if (mode != DrawMode::Simple && size != Vec2{}) return size;
  return sprite ? sprite->Size() : Vec2{};
}

Rect SpriteRenderer::LocalBounds() const {
  if (!sprite) return {};
  Rect area = sprite->Area(DrawnSize());
  if (flipX) area.x = -area.Max().x;  // about the pivot
  if (flipY) area.y = -area.Max().y;
  return area;
}

void SpriteRenderer::Draw(DrawList& list) {
  if (!sprite) return;
  Affine toWorld = transform->World();
  if (flipX) toWorld.axisX = -toWorld.axisX;
  if (flipY) toWorld.axisY = -toWorld.axisY;
  DrawSprite(list, *sprite, mode, sprite->Area(DrawnSize()), toWorld, color);
}

namespace {

// Where a picture is cut along one axis: in space, from low to high, and in the texture, as shares.
struct Cut {
  float place, uv;
};

class SpritePainter {
 public:
  SpritePainter(DrawList& list, const Sprite& sprite, const Affine& toWorld, const Color& color)
      : list_(list), sprite_(sprite), toWorld_(toWorld), color_(color), texture_(*sprite.texture) {}

  void Stretch(const Rect& area) {
    Piece({area.x, U(0)}, {area.x + area.width, U(sprite_.pixels.width)}, {area.y, V(0)},
          {area.y + area.height, V(sprite_.pixels.height)});
  }

  void NineSlice(const Rect& area) {
    auto columns = Cuts(area.x, area.width, sprite_.left, sprite_.right, sprite_.pixels.width, &SpritePainter::U);
    auto rows = Cuts(area.y, area.height, sprite_.bottom, sprite_.top, sprite_.pixels.height, &SpritePainter::V);
    for (size_t row = 0; row < 3; ++row)
      for (size_t column = 0; column < 3; ++column)
        Piece(columns[column], columns[column + 1], rows[row], rows[row + 1]);
  }

  // Whole pictures from the lower left on, the last ones cut off.
  void Tile(const Rect& area) {
    Vec2 size = sprite_.Size();
    if (size.x <= 0 || size.y <= 0) return;
    if (std::max(1.0f, area.width / size.x) * std::max(1.0f, area.height / size.y) > kMostTiles)
      throw DataError("the picture \"" + sprite_.name + "\" is tiled too often");
    for (float y = 0; y < area.height - kLeast; y += size.y) {
      for (float x = 0; x < area.width - kLeast; x += size.x) {
        float width = std::min(size.x, area.width - x), height = std::min(size.y, area.height - y);
        Piece({area.x + x, U(0)}, {area.x + x + width, U(width * sprite_.pixelsPerUnit)}, {area.y + y, V(0)},
              {area.y + y + height, V(height * sprite_.pixelsPerUnit)});
      }
    }
  }

 private:
  static constexpr float kLeast = 1e-4f, kMostTiles = 100'000;

  // Pixels counted from the picture's lower left.
  float U(float x) const { return (sprite_.pixels.x + x) / static_cast<float>(texture_.width); }
  float V(float y) const {
    return (sprite_.pixels.y + sprite_.pixels.height - y) / static_cast<float>(texture_.height);
  }

  // Borders keep their size; where both don't fit they shrink together.
  std::array<Cut, 4> Cuts(float start, float length, float low, float high, float pixels,
                          float (SpritePainter::*uv)(float) const) {
    float lowSize = low / sprite_.pixelsPerUnit, highSize = high / sprite_.pixelsPerUnit;
    float fit = std::min(1.0f, length / std::max(lowSize + highSize, kLeast));
    return {Cut{start, (this->*uv)(0)}, Cut{start + lowSize * fit, (this->*uv)(low)},
            Cut{start + length - highSize * fit, (this->*uv)(pixels - high)}, Cut{start + length, (this->*uv)(pixels)}};
  }

  void Piece(Cut left, Cut right, Cut bottom, Cut top) {
    if (right.place - left.place < kLeast || top.place - bottom.place < kLeast) return;
    const auto corners =
        CornersOf(toWorld_, {left.place, bottom.place, right.place - left.place, top.place - bottom.place});
    list_.Quad(&texture_, corners.data(), {left.uv, bottom.uv, right.uv - left.uv, top.uv - bottom.uv}, color_);
  }

  DrawList& list_;
  const Sprite& sprite_;
  const Affine& toWorld_;
  const Color& color_;
  const Texture& texture_;
};

}  // namespace

void DrawSprite(DrawList& list, const Sprite& sprite, DrawMode mode, const Rect& area, const Affine& toWorld,
                const Color& color) {
  if (!sprite.texture || color.a <= 0) return;
  SpritePainter painter(list, sprite, toWorld, color);
  switch (mode) {
    case DrawMode::Simple: return painter.Stretch(area);
    case DrawMode::Sliced: return painter.NineSlice(area);
    case DrawMode::Tiled: return painter.Tile(area);
  }
}

}  // namespace lumo
