#pragma once

#include "engine/time/time.h"

namespace lumo {

// How many sixtieths of a second the frame lasts, for what was tuned by the frame: a monitor may want more than 60.
inline float Sixtieths() { return Time::Delta() * 60; }

}  // namespace lumo
