#pragma once

#include "engine/core/listed.h"
#include "engine/draw/renderer.h"

namespace lumo {

// What is drawn in a rectangle, and may be touched there. Labels take no touches: one that does has an Image beside it,
// at alpha 0 when there is nothing to draw.
class Graphic : public Renderer, public Listed<Graphic> {
  FIELDS(Renderer, touchTarget)
 public:
  bool touchTarget = true;  // at alpha 0 too
  Color tint;               // of the button it belongs to, beside its own colour
};

enum class FillMethod { None, Horizontal, Vertical, Radial90, Radial180, Radial360 };
// Where a fill begins: a side, or for Radial90 the corner it turns about. One that the method doesn't know means left,
// bottom or bottom left.
enum class FillOrigin { Bottom, Left, Top, Right, BottomLeft, TopLeft, TopRight, BottomRight };

class Image : public Graphic {
  FIELDS(Graphic, sprite, mode, fillMethod, fillAmount, fillOrigin, fillClockwise, keepAspect)
 public:
  Ref<Sprite> sprite;  // none draws a plain rectangle
  DrawMode mode = DrawMode::Simple;
  FillMethod fillMethod = FillMethod::None;
  float fillAmount = 1;
  FillOrigin fillOrigin = FillOrigin::Bottom;
  bool fillClockwise = true;
  bool keepAspect = false;

  uintptr_t ShownNow() const override { return reinterpret_cast<uintptr_t>(sprite.Raw()); }
  Rect LocalBounds() const override;
  void Draw(DrawList& list) override;
};

}  // namespace lumo
