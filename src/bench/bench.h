#pragma once

#include <string>

namespace lumo {

// Prints one line a figure: name, value, unit. Each is measured in a process of its own; no name means all.
int RunBench(const std::string& figure);

}  // namespace lumo
