#pragma once

namespace lumo {

struct PaintingSpeed {
  double atFirst = 0, afterThousandStrokes = 0;      // frames a second
  double longestFrame = 0, longestFrameOfDraft = 0;  // milliseconds, with the finger up
};

// While a finger scribbles fast with the largest brush over a colouring page.
PaintingSpeed MeasurePainting();

}  // namespace lumo
