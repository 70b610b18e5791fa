#pragma once

#include <initializer_list>

namespace lumo {

// For materials that will soon be drawn with: a worker compiles their shaders, which may take longer than a frame has.
void CompileBesideFrames(std::initializer_list<const char*> materials);

}  // namespace lumo
