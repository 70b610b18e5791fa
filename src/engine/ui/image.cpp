#include "engine/ui/image.h"

#include "engine/ui/clipped_list.h"
#include "engine/ui/rect_transform.h"

namespace lumo {

REGISTER_TYPE(Image)

namespace {

// A radial fill seen in a square from (0, 0) to (1, 1): it turns about `center` from `start` over `sweep`, in degrees
// against the clock.
struct Sweep {
  Vec2 center;
  float start, sweep;
};

Sweep SweepAboutCorner(FillOrigin origin) {
  switch (origin) {
    case FillOrigin::BottomRight: return {{1, 0}, 90, 90};
    case FillOrigin::TopRight: return {{1, 1}, 180, 90};
    case FillOrigin::TopLeft: return {{0, 1}, 270, 90};
    default: return {{0, 0}, 0, 90};
  }
}

Sweep SweepAboutSide(FillOrigin origin) {
  switch (origin) {
    case FillOrigin::Right: return {{1, 0.5f}, 90, 180};
    case FillOrigin::Top: return {{0.5f, 1}, 180, 180};
    case FillOrigin::Left: return {{0, 0.5f}, 270, 180};
    default: return {{0.5f, 0}, 0, 180};
  }
}

Sweep SweepAboutCenter(FillOrigin origin) {
  Vec2 center{0.5f, 0.5f};
  switch (origin) {
    case FillOrigin::Right: return {center, 0, 360};
    case FillOrigin::Top: return {center, 90, 360};
    case FillOrigin::Left: return {center, 180, 360};
    default: return {center, 270, 360};
  }
}

using Outline = std::vector<Vec2>;

Outline Bar(Vec2 min, Vec2 max) { return {min, {max.x, min.y}, max, {min.x, max.y}}; }

// Up to four triangles that reach beyond the square, as each must be convex.
std::vector<Outline> Wedges(Sweep turn, float amount, bool clockwise) {
  constexpr float kBeyond = 4;
  float end = turn.start + turn.sweep;
  float from = clockwise ? end - turn.sweep * amount : turn.start;
  float to = clockwise ? end : turn.start + turn.sweep * amount;
  std::vector<Outline> wedges;
  for (; from < to; from += 90) {
    Vec2 first = Rotated({kBeyond, 0}, from), last = Rotated({kBeyond, 0}, std::min(from + 90, to));
    wedges.push_back({turn.center, turn.center + first, turn.center + last});
  }
  return wedges;
}

std::vector<Outline> FilledParts(const Image& image) {
  float amount = image.fillAmount;
  switch (image.fillMethod) {
    case FillMethod::Horizontal:
      return {image.fillOrigin == FillOrigin::Right ? Bar({1 - amount, 0}, {1, 1}) : Bar({0, 0}, {amount, 1})};
    case FillMethod::Vertical:
      return {image.fillOrigin == FillOrigin::Top ? Bar({0, 1 - amount}, {1, 1}) : Bar({0, 0}, {1, amount})};
    case FillMethod::Radial90: return Wedges(SweepAboutCorner(image.fillOrigin), amount, image.fillClockwise);
    case FillMethod::Radial180: return Wedges(SweepAboutSide(image.fillOrigin), amount, image.fillClockwise);
    case FillMethod::Radial360: return Wedges(SweepAboutCenter(image.fillOrigin), amount, image.fillClockwise);
    case FillMethod::None: break;
  }
  return {};
}

Rect WithAspectOf(const Sprite& sprite, const Rect& rect) {
  Vec2 size = sprite.Size();
  if (size.x <= 0 || size.y <= 0) return rect;
  return Rect::Around(rect.Center(), size * std::min(rect.width / size.x, rect.height / size.y));
}

void DrawIn(DrawList& list, const Image& image, const Rect& area, const Color& color) {
  const Affine& world = image.transform->World();
  if (image.sprite) return DrawSprite(list, *image.sprite, image.mode, area, world, color);
  list.Quad(nullptr, CornersOf(world, area).data(), {}, color);
}

}  // namespace

Rect Image::LocalBounds() const {
  if (sprite && !RectOf(*this)) return Rect::Around({}, sprite->Size());
  return LocalRectOf(*this);
}

void Image::Draw(DrawList& list) {
  Color shown = color * tint;
  if (shown.a * list.alpha <= 0) return;
  Rect area = keepAspect && sprite ? WithAspectOf(*sprite, LocalBounds()) : LocalBounds();
  if (fillMethod == FillMethod::None || fillAmount >= 1) return DrawIn(list, *this, area, shown);
  for (Outline& part : FilledParts(*this)) {
    for (Vec2& point : part) point = transform->ToWorld(area.Min() + area.Size() * point);
    ClippedList cut(list, part);
    DrawIn(cut, *this, area, shown);
  }
}

}  // namespace lumo
