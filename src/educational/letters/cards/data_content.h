#pragma once

#include "engine/engine.h"

namespace lumo::Educational::Letters {

enum class CategoryType { LETTERS, WORDS, NUMBERS, NONE };  // NONE leads to tracing

// A picture on a card, with what is written below it and said when it is tapped.
struct CardPicture {
  std::string sprite, word, line;
  int count = 1;
  std::string sound;                           // what the thing itself sounds like
  Vec2 PlaceOf(int thing, int columns) const;  // of so many in centred rows: from their middle, in steps
};

struct DataCard {
  std::string Id, Text, TextHtml;
  std::string Line;                  // its letter's sound, its word or its number
  std::vector<std::string> Symbols;  // what its balloons carry
  std::vector<CardPicture> Pictures;
  std::vector<std::string> Sublevels;  // templates of its gameplays, in order
  bool IsNumber = false;
  bool EndsItsWords = false;  // as x does

  bool PuzzleCompleted() const { return Preferences::GetInt(Id + "_Complied") == 1; }
  void SetPuzzleCompleted(bool completed = true) const { Preferences::SetInt(Id + "_Complied", completed); }
};

struct DataCategory {
  std::string categoryText;  // key of its title
  CategoryType categoryType = CategoryType::LETTERS;
  std::vector<std::string> subjects;  // the words, or for each number the picture to count; letters need none
  std::vector<std::string> sublevels;
  std::vector<DataCard> arrayCards;
  RECORD(categoryText, categoryType, subjects, sublevels)
};

// How a large letter or number breaks: what of it is nearest to the middle of a piece belongs to that piece.
struct BrokenSymbol {
  std::string symbol;
  std::vector<Vec2> pieces;
  RECORD(symbol, pieces)
};

// The cards of the module, made from the alphabet and the word lists.
class DataContent : public DataAsset {
  FIELDS(DataAsset, _arrayCategories, arrayColored, brokenSymbols)
  std::vector<DataCategory> _arrayCategories;
  std::vector<Color> arrayColored;  // in groups of three that go together
  std::vector<BrokenSymbol> brokenSymbols;

  void Init();  // draws the cards' colours anew
  const DataCategory& GetCategoryByType(CategoryType type) const;
  std::array<Color, 3> DrawColorGroup() const;
  const std::vector<Vec2>& PiecesOf(const std::string& symbol) const;
  static std::string ToRGBHex(Color color);
};

std::string SymbolLine(std::string symbol);  // a letter's sound, or a number

}  // namespace lumo::Educational::Letters
