#pragma once

#include <vector>

#include "engine/draw/batch.h"
#include "engine/draw/renderer.h"

namespace lumo {

// Each group of masks has a value of its own in the stencil, until one that overlaps it is drawn over it. A bit for
// each would have the software driver compile each bit's shaders anew.
class MaskValues {
 public:
  using Masks = std::vector<const SpriteMask*>;

  uint8_t Find(const Masks& masks) const;  // 0: it has to be drawn first
  uint8_t Give(const Masks& masks);
  bool AreUsedUp() const { return last_ == 0 || last_ == 255; }  // by the last frame, or all are given
  bool AreUsed() const { return last_ > 0; }
  void Clear();

 private:
  struct Drawn {
    Masks masks;
    Rect bounds;
    uint8_t value;
  };
  std::vector<Drawn> drawn_;
  uint8_t last_ = 0;
};

// What lies on a sheet of paper ends at its edges. That takes no stencil, with which cards can't leave out what is
// hidden. In the card's pixels; without a size where the mask is no such sheet.
Rect WindowOf(const SpriteMask& mask, const CardView& view);

}  // namespace lumo
