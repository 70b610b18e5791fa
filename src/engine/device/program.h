#pragma once

#include <filesystem>
#include <functional>
#include <string>
#include <string_view>
#include <vector>

namespace lumo {

// Starts a program beside the app, its arguments word for word and never through a shell. At its end a thread of its
// own tells whether it succeeded; it does so as well when there is no such program.
bool StartProgram(std::vector<std::string> words, std::function<void(bool)> ended = {});

void BecomeProgram(std::vector<std::string> words);  // returns only when there is none

std::string PathOfThisProgram();

// A word that needs no quotes. Timers and some desktops start no program whose path does.
bool IsPlainWord(std::string_view word);
// The program itself when its path is plain, else a link to it in this folder.
std::string PlainPathTo(const std::string& program, const std::filesystem::path& folder);

}  // namespace lumo
