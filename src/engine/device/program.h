#pragma once

#include <string>
#include <vector>

namespace lumo {

// Starts a program beside the app, its arguments word for word and never through a shell. Nobody waits for its end.
bool StartProgram(std::vector<std::string> words);

void BecomeProgram(std::vector<std::string> words);  // returns only when there is none

std::string PathOfThisProgram();

}  // namespace lumo
