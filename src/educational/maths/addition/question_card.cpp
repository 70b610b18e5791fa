#include "educational/maths/addition/question_card.h"

#include "toolkit/effects/blush.h"

namespace lumo::Educational::Maths {

REGISTER_TYPE(QuestionCard)

void QuestionCard::OnWake() {
  if (_panel) _questionMarkInitialColor = _panel->color;
}

void QuestionCard::SetQuestion(Sum sum, const FontPalette& palette, bool questionMarkColorized) {
  Shown = sum;
  _firstNumberText->text = std::to_string(sum.first);
  _secondNumberText->text = std::to_string(sum.second);
  _plusMark->text = sum.Sign();
  AssignColors(palette, questionMarkColorized);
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

void QuestionCard::WarnQuestionMark() {
  if (!_panel) return;
  Blush(_panel);
  CallLater(1, {this, [this] { EndBlush(_panel, _questionMarkInitialColor); }});
}

}  // namespace lumo::Educational::Maths
