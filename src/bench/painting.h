#pragma once

namespace lumo {

// While a finger scribbles fast, with a brush a fifth of the screen high, on a sheet that fills the screen.
double FramesASecondWhilePainting();

}  // namespace lumo
