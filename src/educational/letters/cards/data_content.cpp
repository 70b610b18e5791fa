#include "educational/letters/cards/data_content.h"

#include "educational/letters/alphabet.h"
#include "framework/core/json_handler.h"

namespace lumo::Educational::Letters {

REGISTER_TYPE(DataContent)

std::string SymbolLine(std::string symbol) { return "fx_tx_" + StringUtils::InLowerCase(std::move(symbol)); }

Vec2 CardPicture::PlaceOf(int thing, int columns) const {
  const int rows = (count + columns - 1) / columns, row = thing / columns;
  const int inRow = std::min(columns, count - row * columns);
  return {thing % columns - (inRow - 1) / 2.0f, (rows - 1) / 2.0f - row};
}

static CardPicture PictureOf(const Word& word) { return {word.sprite, word.text, word.Line(), 1, word.sound}; }

static DataCard LetterCard(const Letter& letter) {
  return {.Id = "cards.letters." + letter.lower,
          .Text = letter.upper + letter.lower,
          .Line = letter.SoundLine(),
          .Symbols = {letter.lower},
          .Pictures = {PictureOf(letter.words[0]), PictureOf(letter.words[1])},
          .EndsItsWords = !letter.words[0].text.starts_with(letter.lower)};
}

static DataCard WordCard(const std::string& text) {
  const Word& word = Alphabet::Pictured(text);
  DataCard card{.Id = "cards.words." + text, .Text = text, .Line = word.Line(), .Pictures = {PictureOf(word)}};
  for (char letter : text) card.Symbols.emplace_back(1, letter);
  return card;
}

static DataCard NumberCard(int number, const std::string& sprite) {
  const std::string text = std::to_string(number);
  return {.Id = "cards.numbers." + text,
          .Text = text,
          .Line = SymbolLine(text),
          .Symbols = {text},
          .Pictures = {{sprite, Texts::Get("TEXT_CARDS_NUMBER_" + text), SymbolLine(text), number, ""}},
          .IsNumber = true};
}

static std::vector<DataCard> CardsOf(const DataCategory& category) {
  std::vector<DataCard> cards;
  if (category.categoryType == CategoryType::LETTERS)
    for (auto& letter : Alphabet::All()) cards.push_back(LetterCard(letter));
  for (int number = 1; auto& subject : category.subjects)
    cards.push_back(category.categoryType == CategoryType::WORDS ? WordCard(subject) : NumberCard(number++, subject));
  return cards;
}

void DataContent::Init() {
  for (DataCategory& category : _arrayCategories) {
    category.arrayCards = CardsOf(category);
    for (DataCard& card : category.arrayCards) {
      card.Sublevels = category.sublevels;
      const std::string tag = "<color=" + ToRGBHex(Random::Element(arrayColored)) + ">";
      for (char character : card.Text) card.TextHtml += tag + character;
    }
  }
}

const DataCategory& DataContent::GetCategoryByType(CategoryType type) const {
  auto found = std::ranges::find(_arrayCategories, type, &DataCategory::categoryType);
  if (found == _arrayCategories.end()) throw DataError("there are no cards of " + std::string(EnumName(type)));
  return *found;
}

std::array<Color, 3> DataContent::DrawColorGroup() const {
  const int first = 3 * Random::Range(0, static_cast<int>(arrayColored.size()) / 3);
  return {arrayColored.at(first), arrayColored.at(first + 1), arrayColored.at(first + 2)};
}

const std::vector<Vec2>& DataContent::PiecesOf(const std::string& symbol) const {
  auto found = std::ranges::find(brokenSymbols, symbol, &BrokenSymbol::symbol);
  if (found == brokenSymbols.end()) throw DataError("nobody knows how \"" + symbol + "\" breaks");
  return found->pieces;
}

std::string DataContent::ToRGBHex(Color color) {
  auto toByte = [](float value) { return static_cast<int>(Clamp01(value) * 255); };
  char text[16];
  std::snprintf(text, sizeof text, "#%02X%02X%02X", toByte(color.r), toByte(color.g), toByte(color.b));
  return text;
}

}  // namespace lumo::Educational::Letters
