#pragma once

#include "engine/engine.h"

// What all letter and word games teach. It is English in every language of the app.
namespace lumo::Educational::Letters {

// The name of the line that says a pictured word or a sight word.
inline std::string WordLine(std::string word) {
  std::ranges::replace(word, '-', '_');
  return "fx_tx_word_" + word;
}

struct Word {
  std::string text, sprite, sound;  // what it sounds like; few are silent
  std::vector<std::string> also;    // what else a child may call its picture
  Ref<Sprite> Picture() const { return Assets::Find<Sprite>(sprite); }
  std::string Line() const { return WordLine(text); }
  RECORD(text, sprite, sound, also)
};

struct Letter {
  std::string upper, lower;
  std::vector<Word> words;  // two: they begin with the letter and its sound; those of x end with it
  std::string NameLine() const { return "fx_tx_tessa_" + lower; }
  std::string SoundLine() const { return "fx_tx_" + lower; }
  RECORD(upper, lower, words)
};

class AlphabetData : public DataAsset {
  FIELDS(DataAsset, Letters, SpelledWords, SightWords)
  std::vector<Letter> Letters;
  std::vector<Word> SpelledWords;
  std::vector<std::string> SightWords;
};

// The data asset "Alphabet".
struct Alphabet {
  static const std::vector<Letter>& All();
  static const Letter& Of(std::string_view letter);    // in either case
  static const std::vector<Word>& SpelledWords();      // each of their letters sounds as it is taught
  static const Word& Pictured(std::string_view word);  // one of them
  static const std::vector<std::string>& SightWords();
  // The same letter, or two that sound or look alike: never offer one as a wrong answer beside the other.
  static bool CanBeConfused(std::string_view one, std::string_view other);
};

}  // namespace lumo::Educational::Letters
