#pragma once

#include <filesystem>
#include <string>
#include <string_view>
#include <vector>

namespace lumo {

// Starts a program beside the app, its arguments word for word and never through a shell. Nobody waits for its end.
bool StartProgram(std::vector<std::string> words);

void BecomeProgram(std::vector<std::string> words);  // returns only when there is none

std::string PathOfThisProgram();

// The system hands new memory over in pages of 4 KB, for which a large picture waits longer than a frame. In large
// pages it comes at once. The C library takes this wish only before main() begins, so the program starts itself once
// more.
void AskForLargePages(char** words);

// A word that needs no quotes. Timers and some desktops start no program whose path does.
bool IsPlainWord(std::string_view word);
// The program itself when its path is plain, else a link to it in this folder.
std::string PlainPathTo(const std::string& program, const std::filesystem::path& folder);

}  // namespace lumo
