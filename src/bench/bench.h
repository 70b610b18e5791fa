#pragma once

#include <string>

namespace lumo {

// Prints one line a figure: name, value, unit. Each is measured in a process of its own; no name means all.
// A game's name measures that game; "games" all of the catalogue, and names the worst of them after the unit.
int RunBench(const std::string& figure);

}  // namespace lumo
