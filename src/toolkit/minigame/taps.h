#pragma once

#include "engine/engine.h"

namespace lumo {

std::vector<Vec2> NewTaps();  // world points where fingers came down in this frame, beside the user interface

}  // namespace lumo
