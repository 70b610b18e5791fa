/*
 * Gives groups of masks their stencil values, and finds masks that a plain rectangle of pixels can
 * replace. A group is looked up with Find and, when that gives 0, entered with Give. Its value
 * lasts until an overlapping group is entered or Clear forgets them.
 */
#include "engine/draw/mask_values.h"

#include <cmath>

#include "engine/draw/texture_store.h"

namespace lumo {

static Rect BoundsOf(const SpriteMask& mask) {
  return BoundsOf(mask.transform->World(), mask.sprite->Area(mask.sprite->Size()));
}

uint8_t MaskValues::Find(const Masks& masks) const {
  const auto known = std::ranges::find(drawn_, masks, &Drawn::masks);
  return known == drawn_.end() ? 0 : known->value;
}

// Needs at least one mask and a value left: after 255 the count would wrap to 0, which Find
// returns for unknown groups.
uint8_t MaskValues::Give(const Masks& masks) {
  Rect bounds = BoundsOf(*masks[0]);
  for (const SpriteMask* mask : masks) bounds = bounds.Union(BoundsOf(*mask));
  // The new group is drawn over the values of those it overlaps, so they have to be drawn again.
  std::erase_if(drawn_, [&](const Drawn& drawn) { return drawn.bounds.Overlaps(bounds); });
  drawn_.push_back({masks, bounds, ++last_});
  return last_;
}

void MaskValues::Clear() {
  drawn_.clear();
  last_ = 0;
}

Rect WindowOf(const SpriteMask& mask, const CardView& view) {
  if (!mask.sprite->texture) return {};
  const std::vector<SeenPart>& parts = mask.sprite->texture->backend->place.parts;
  const bool hidesAll = parts.size() == 1 && parts[0].hides && parts[0].min == Vec2{0, 0} && parts[0].max == Vec2{1, 1};
  const Affine &pose = mask.transform->World(), &eye = view.eye;
  // If the mask or the eye were turned, the edges wouldn't run along rows and columns of pixels.
  const bool isUpright = pose.axisX.y == 0 && pose.axisY.x == 0 && eye.axisX.y == 0 && eye.axisX.x > 0;
  if (!hidesAll || !isUpright) return {};
  const Vec2 scale{view.viewport.width / view.projection.width, view.viewport.height / view.projection.height};
  auto pixel = [&](Vec2 world) {
    const Vec2 place = view.viewport.Min() + (world - Vec2(eye.origin) - view.projection.Min()) * scale;
    return Vec2{std::round(place.x), std::round(view.target ? view.TargetSize().y - place.y : place.y)};
  };
  const Rect seen = BoundsOf(mask);
  const Vec2 a = pixel(seen.Min()), b = pixel(seen.Max());
  // In a target y runs the other way: with a height of 100, edges at 20 and 30 become 80 and 70,
  // which gives y 70 and height 10.
  return {a.x, std::min(a.y, b.y), b.x - a.x, std::abs(b.y - a.y)};
}

}  // namespace lumo
