#include "educational/maths/addition/question_card.h"

#include "toolkit/effects/refuse.h"

namespace lumo::Educational::Maths {

REGISTER_TYPE(QuestionCard)

FontPalette Shuffled(const FontPalette& palette) {
  std::vector<int> order = NumbersFrom(0, static_cast<int>(palette.FontColors.size()) - 1);
  Utils::Shuffle(order);
  FontPalette shuffled;
  for (int color : order) {
    shuffled.FontColors.push_back(palette.FontColors[color]);
    shuffled.FontOutlineColors.push_back(palette.FontOutlineColors.at(color));
  }
  return shuffled;
}

void QuestionCard::SetQuestion(Sum sum, const FontPalette& palette, bool questionMarkColorized) {
  Shown = sum;
  _firstNumberText->text = std::to_string(sum.first);
  _secondNumberText->text = std::to_string(sum.second);
  _plusMark->text = sum.Sign();
  _firstDots->text = Dots(sum.first, sum.isSubtraction ? sum.second : 0);
  _secondDots->text = Dots(sum.second, sum.isSubtraction ? sum.second : 0);
  AssignColors(palette, questionMarkColorized);
}

void QuestionCard::AssignColors(const FontPalette& palette, bool questionMarkColorized) {
  std::vector<Ref<Label>> labels = {_firstNumberText, _secondNumberText, _plusMark, _equalsMark};
  if (questionMarkColorized) labels.insert(labels.begin() + 2, _answerNumberText);
  for (size_t i = 0; i < labels.size(); ++i) {
    labels[i]->color = palette.FontColors.at(i);
    labels[i]->outlineColor = palette.FontOutlineColors.at(i);
  }
  _firstDots->color = _firstNumberText->color;
  _secondDots->color = _secondNumberText->color;
}

void QuestionCard::WarnQuestionMark() { CallLater(1, Blush({_panel})); }

}  // namespace lumo::Educational::Maths
