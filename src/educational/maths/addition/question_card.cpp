#include "educational/maths/addition/question_card.h"

#include "toolkit/effects/refuse.h"

namespace lumo::Educational::Maths {

REGISTER_TYPE(QuestionCard)

void QuestionCard::SetQuestion(Sum sum, const FontPalette& palette, bool questionMarkColorized) {
  Shown = sum;
  _firstNumberText->text = std::to_string(sum.first);
  _secondNumberText->text = std::to_string(sum.second);
  _plusMark->text = sum.Sign();
  AssignColors(palette, questionMarkColorized);
  _firstDots->text = Dots(sum.first, sum.isSubtraction ? sum.second : 0);
  _firstDots->color = _firstNumberText->color;
  _secondDots->text = Dots(sum.second, sum.isSubtraction ? sum.second : 0);
  _secondDots->color = _secondNumberText->color;
}

void QuestionCard::AssignColors(const FontPalette& palette, bool questionMarkColorized) {
  std::vector<Ref<Label>> labels = {_firstNumberText, _secondNumberText, _plusMark, _equalsMark};
  if (questionMarkColorized) labels.push_back(_answerNumberText);
  std::vector<int> colors = NumbersFrom(0, static_cast<int>(palette.FontColors.size()) - 1);
  for (auto& label : labels) {
    int color = Utils::GetRandomElementAndRemove(colors);
    label->color = palette.FontColors[color];
    label->outlineColor = palette.FontOutlineColors.at(color);
  }
}

void QuestionCard::WarnQuestionMark() { CallLater(1, Blush({_panel})); }

}  // namespace lumo::Educational::Maths
