#pragma once

namespace lumo {

struct PaintingSpeed {
  double atFirst = 0, afterThousandStrokes = 0;  // frames a second
  double longestFrameOfDraft = 0;                // milliseconds
};

// While a finger scribbles fast with the largest brush over a colouring page.
PaintingSpeed MeasurePainting();

}  // namespace lumo
