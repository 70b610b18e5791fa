#include "minigames/rocket/alphabet/alphabet_levels.h"

#include <algorithm>
#include <array>

#include "framework/ui/utils.h"

namespace lumo::AlphabetCars {

static constexpr std::array kWordsEN{"CAT", "NET", "FUN", "SUN", "DOG", "LOG", "MAN", "CAN", "PIN", "TEN", "CAP", "NAP",
                                     "LEG", "HAT", "BUS", "BIG", "RED", "FOX", "BAT", "BOX", "TOY", "HAM", "BOY", "SON",
                                     "COW", "DAY", "ROD", "RUN", "FOG", "CUB", "ANT", "JAM", "MUG", "PIG", "WEB", "RUG",
                                     "PAN", "NUT", "CAR", "CAP", "BUG", "FAN", "VAN", "MAP", "PEN", "PAT", "HEN", "SIT",
                                     "WIG", "FIN", "WIN", "HOP", "MOP", "TOP", "JOG", "LOG", "POT", "CUT"};
static constexpr std::array kWordsGEO{"მზე", "ტყე", "მთა", "გზა", "თმა", "თხა", "ძმა", "ხმა", "ხბო", "სკა"};
static constexpr std::array kWordsGEOLarge{"თითი",  "კატა",  "ბიჭი",  "გოგო",  "მიწა",  "ჰაერი",
                                           "ისარი", "თაგვი", "ცხენი", "ზებრა", "ცარცი", "ძაღლი",
                                           "წიგნი", "ქუდი",  "ქუჩა",  "ღამე",  "ზღვა"};
// English and German, for six balloons in a row may spell anything. None of them has its letters in the alphabet's
// order.
static constexpr std::array kRudeWords{"ANUS", "ARSCH", "BITCH", "CRAP", "CUM",  "CUNT", "DAMN",  "DICK", "FAG",
                                       "FICK", "FOTZE", "FUCK",  "FUK",  "HURE", "NAZI", "PENIS", "PORN", "PRICK",
                                       "RAPE", "SAU",   "SEX",   "SHIT", "SLUT", "TURD", "WANK",  "WHORE"};
static constexpr int kWord = 3;
static constexpr std::array kLevelKinds{1, 2, 2, kWord, kWord, kWord};  // so many different letters, or a word

static Letters Split(std::string_view word) {
  Letters letters;
  for (char byte : word) {
    bool continuesACharacter = (byte & 0xC0) == 0x80;
    if (!continuesACharacter) letters.emplace_back();
    letters.back() += byte;
  }
  return letters;
}

GameMode ModeOf(int level) { return level % 3 == 0 ? GameMode::Balloons : GameMode::Ground; }

Letters TextOf(int level, const Letters& alphabet, bool isGeorgian) {
  bool isFalling = ModeOf(level) == GameMode::Balloons;
  if (isGeorgian) return Split(isFalling ? Random::Element(kWordsGEO) : Random::Element(kWordsGEOLarge));
  int kind = isFalling ? kWord : level == 1 ? 1 : Random::Element(kLevelKinds);
  if (kind == kWord) return TranslateSentences(Random::Element(kWordsEN), alphabet);
  return Utils::GetElementsDistinctRandomly(alphabet, kind);
}

std::string EnglishWord(const Letters& text) {
  std::string word;
  for (auto& letter : text) word += letter;
  if (std::ranges::find(kWordsEN, word) == kWordsEN.end()) return "";
  std::ranges::transform(word, word.begin(), [](char letter) { return static_cast<char>(letter - 'A' + 'a'); });
  return word;
}

Letters TranslateSentences(std::string_view word, const Letters& alphabet) {
  Letters text;
  for (char character : word) {
    auto place = static_cast<size_t>(character - 'A');
    const std::string& letter = place < alphabet.size() ? alphabet[place] : Random::Element(alphabet);
    if (!Utils::Contains(text, letter)) text.push_back(letter);
  }
  return text;
}

static bool IsRude(const Letters& row) {
  std::string word;
  for (auto& letter : row) word += letter;
  return std::ranges::any_of(kRudeWords, [&](const char* rude) { return word.find(rude) != std::string::npos; });
}

Letters AnswersFor(const Letters& text, const Letters& alphabet) {
  Letters others = Utils::DistinctSubtractArrays(alphabet, text);
  Letters answers = text;
  while (answers.size() < kAnswers) answers.push_back(Utils::GetRandomElementAndRemove(others));
  Utils::Shuffle(answers);
  if (IsRude(answers)) std::ranges::sort(answers);
  return answers;
}

}  // namespace lumo::AlphabetCars
