#pragma once

#include "engine/engine.h"

namespace lumo {

std::vector<Vec2> NewTaps();  // world points where fingers came down in this frame, beside the user interface
bool IsPressed(const Ref<Collider>& button);  // by one of them

}  // namespace lumo
