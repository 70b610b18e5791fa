#pragma once

#include <string>
#include <string_view>
#include <vector>

// What the cars bring: a letter, two letters or a word, in the letters of the child's language.

namespace lumo::AlphabetCars {

using Letters = std::vector<std::string>;  // one character each

enum class GameMode { Ground = 0, Balloons = 1 };

constexpr int kLevels = 8;
constexpr size_t kAnswers = 6;

GameMode ModeOf(int level);  // levels count from 1
Letters TextOf(int level, const Letters& alphabet, bool isGeorgian);
std::string EnglishWord(const Letters& text);  // in small letters; empty for letters that are none of our words
// An English word in the letters that have the same places in another alphabet, none of them twice.
Letters TranslateSentences(std::string_view word, const Letters& alphabet);
// The text's letters and others, shuffled, but into no rude word.
Letters AnswersFor(const Letters& text, const Letters& alphabet);

}  // namespace lumo::AlphabetCars
