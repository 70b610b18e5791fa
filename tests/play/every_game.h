#pragma once

#include <string>
#include <vector>

namespace lumo {

// The cases "Games/<module>/<game>.<case>", for all games of the catalogue that the filter can mean.
void RegisterGameCases(const std::string& filter);

// What `make games`, `make sheet`, `make shot` and `make soak` ask of the test binary; gives the exit code.
int RunMakersCommand(const std::vector<std::string>& words);

}  // namespace lumo
