#include "educational/letters/alphabet.h"

namespace lumo::Educational::Letters {

const std::vector<Letter>& Alphabet::All() {
  static const std::vector<Letter> letters = {
      {"A", "a", {{{"apple", "apple"}, {"ant", "ant"}}}},
      {"B", "b", {{{"ball", "ball"}, {"bus", "bus"}}}},
      {"C", "c", {{{"cat", "cat"}, {"cow", "cow"}}}},
      {"D", "d", {{{"dog", "dog"}, {"duck", "duck"}}}},
      {"E", "e", {{{"egg", "egg"}, {"elephant", "elephant"}}}},
      {"F", "f", {{{"fish", "fish"}, {"frog", "frog"}}}},
      {"G", "g", {{{"goat", "goat"}, {"guitar", "guitar"}}}},
      {"H", "h", {{{"hat", "top_hat"}, {"horse", "horse"}}}},
      {"I", "i", {{{"igloo", "word_igloo"}, {"insect", "beetle"}}}},
      {"J", "j", {{{"juice", "juice_box"}, {"jar", "jar"}}}},
      {"K", "k", {{{"key", "key"}, {"kite", "kite"}}}},
      {"L", "l", {{{"lion", "lion"}, {"lemon", "lemon"}}}},
      {"M", "m", {{{"moon", "moon"}, {"mouse", "mouse"}}}},
      {"N", "n", {{{"nest", "nest_with_eggs"}, {"nose", "nose"}}}},
      {"O", "o", {{{"octopus", "octopus"}, {"otter", "otter"}}}},
      {"P", "p", {{{"pig", "pig"}, {"pear", "pear"}}}},
      {"Q", "q", {{{"queen", "princess"}, {"question", "question"}}}},
      {"R", "r", {{{"rabbit", "rabbit"}, {"rocket", "rocket"}}}},
      {"S", "s", {{{"sun", "sun_face"}, {"sock", "one_sock_stripes_red"}}}},
      {"T", "t", {{{"tiger", "tiger"}, {"tent", "tent"}}}},
      {"U", "u", {{{"umbrella", "umbrella"}, {"up", "word_up"}}}},
      {"V", "v", {{{"van", "van"}, {"violin", "violin"}}}},
      {"W", "w", {{{"whale", "whale"}, {"watch", "watch"}}}},
      {"X", "x", {{{"fox", "fox"}, {"box", "package"}}}},
      {"Y", "y", {{{"yarn", "yarn"}, {"yo-yo", "yo_yo"}}}},
      {"Z", "z", {{{"zebra", "zebra"}, {"zigzag", "word_zigzag"}}}},
  };
  return letters;
}

const Letter& Alphabet::Of(std::string_view letter) {
  auto found = std::ranges::find_if(All(), [&](auto& row) { return row.upper == letter || row.lower == letter; });
  if (found == All().end()) throw DataError("the alphabet has no letter \"" + std::string(letter) + "\"");
  return *found;
}

const std::vector<Word>& Alphabet::ThreeLetterWords() {
  static const std::vector<Word> words = {
      {"ant", "ant"},      {"bat", "bat"},     {"bed", "bed"},      {"bee", "bee"}, {"box", "package"},
      {"bus", "bus"},      {"can", "can"},     {"cap", "cap"},      {"car", "car"}, {"cat", "cat"},
      {"cow", "cow"},      {"dog", "dog"},     {"egg", "egg"},      {"fox", "fox"}, {"gem", "gem"},
      {"hat", "top_hat"},  {"hen", "chicken"}, {"hut", "hut"},      {"jar", "jar"}, {"key", "key"},
      {"leg", "leg"},      {"log", "wood"},    {"map", "map"},      {"owl", "owl"}, {"pen", "pen"},
      {"pig", "pig_body"}, {"rat", "rat"},     {"sun", "sun_face"}, {"van", "van"}, {"web", "spider_web"}};
  return words;
}

const std::vector<Word>& Alphabet::FourLetterWords() {
  static const std::vector<Word> words = {
      {"ball", "ball"}, {"bell", "bell"}, {"bird", "bird"}, {"book", "book_red"},
      {"cake", "cake"}, {"corn", "corn"}, {"crab", "crab"}, {"drum", "drum"},
      {"duck", "duck"}, {"fish", "fish"}, {"flag", "flag"}, {"frog", "frog"},
      {"goat", "goat"}, {"hand", "hand"}, {"kite", "kite"}, {"lion", "lion"},
      {"lock", "lock"}, {"milk", "milk"}, {"moon", "moon"}, {"nest", "nest_with_eggs"},
      {"ring", "ring"}, {"rock", "rock"}, {"ship", "ship"}, {"sock", "one_sock_stripes_red"},
      {"star", "star"}, {"tent", "tent"}, {"tree", "tree"}};
  return words;
}

const Word& Alphabet::Pictured(std::string_view word) {
  auto& words = word.size() == 3 ? ThreeLetterWords() : FourLetterWords();
  auto found = std::ranges::find(words, word, &Word::text);
  if (found == words.end()) throw DataError("there is no pictured word \"" + std::string(word) + "\"");
  return *found;
}

const std::vector<std::string>& Alphabet::SightWords() {
  static const std::vector<std::string> words = {"the", "and", "is", "it", "in",  "to",  "you", "we", "he", "she",
                                                 "me",  "my",  "go", "no", "see", "can", "up",  "at", "on", "like"};
  return words;
}

bool Alphabet::CanBeConfused(std::string_view one, std::string_view other) {
  // Those that sound like k, those that are a stroke in one of their cases, and those that mirror each other.
  constexpr std::string_view kAlike[] = {"ckq", "il", "bdpq"};
  const Letter &first = Of(one), &second = Of(other);
  auto holdsBoth = [&](std::string_view group) {
    return group.find(first.lower) != group.npos && group.find(second.lower) != group.npos;
  };
  return &first == &second || std::ranges::any_of(kAlike, holdsBoth);
}

}  // namespace lumo::Educational::Letters
