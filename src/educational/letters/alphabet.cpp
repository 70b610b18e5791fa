#include "educational/letters/alphabet.h"

namespace lumo::Educational::Letters {

REGISTER_TYPE(AlphabetData)

static const AlphabetData& Content() { return *Assets::Find<AlphabetData>("Alphabet"); }

const std::vector<Letter>& Alphabet::All() { return Content().Letters; }
const std::vector<Word>& Alphabet::SpelledWords() { return Content().SpelledWords; }
const std::vector<std::string>& Alphabet::SightWords() { return Content().SightWords; }

const Letter& Alphabet::Of(std::string_view letter) {
  auto found = std::ranges::find_if(All(), [&](auto& row) { return row.upper == letter || row.lower == letter; });
  if (found == All().end()) throw DataError("the alphabet has no letter \"" + std::string(letter) + "\"");
  return *found;
}

const Word& Alphabet::Pictured(std::string_view word) {
  auto found = std::ranges::find(SpelledWords(), word, &Word::text);
  if (found == SpelledWords().end()) throw DataError("there is no pictured word \"" + std::string(word) + "\"");
  return *found;
}

bool Alphabet::CanBeConfused(std::string_view one, std::string_view other) {
  // Those that sound like k, those that are a stroke in one of their cases, those that mirror each other, and those
  // that differ by a tail or a stroke.
  constexpr std::string_view kAlike[] = {"ckq", "il", "bdpq", "mw", "nu", "ef", "gq", "ij", "uy"};
  const Letter &first = Of(one), &second = Of(other);
  auto holdsBoth = [&](std::string_view group) {
    return group.find(first.lower) != group.npos && group.find(second.lower) != group.npos;
  };
  return &first == &second || std::ranges::any_of(kAlike, holdsBoth);
}

}  // namespace lumo::Educational::Letters
