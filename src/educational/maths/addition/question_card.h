#pragma once

#include "educational/framework/items/answer_card.h"
#include "educational/maths/addition/sums.h"

namespace lumo::Educational::Maths {

using FontPalette = Addition::WhichPicture::ColorData;
FontPalette Shuffled(const FontPalette& palette);  // each colour keeps its outline

// Two looks that go together, by position.
struct ShapeSprites {
  std::vector<Ref<Sprite>> FirstNumberSprites, SecondNumberSprites;
  RECORD(FirstNumberSprites, SecondNumberSprites)
};

// Template "QuestionCard": a sum in five coloured labels. Its answer is a question mark until it is written.
class QuestionCard : public Component {
  FIELDS(Component, _firstNumberText, _secondNumberText, _answerNumberText, _plusMark, _equalsMark, _firstDots,
         _secondDots, _panel)
  Sum Shown;
  bool IsOnSpot = false;  // its answer lies on it

  void SetQuestion(Sum sum, const FontPalette& palette, bool questionMarkColorized);
  // In the palette's order: first number, second number, question mark if it is wanted, sign and equals sign.
  void AssignColors(const FontPalette& palette, bool questionMarkColorized);
  void WriteAnswer() { _answerNumberText->text = std::to_string(Shown.Result()); }
  Vec3 AnswerPosition() const { return _answerNumberText->Position(); }
  void HideQuestionMark() { Tween::Scale(_answerNumberText, 0.0f, 0.1f); }
  void WarnQuestionMark();  // its panel is red for a second

 private:
  Ref<Label> _firstNumberText, _secondNumberText, _answerNumberText, _plusMark, _equalsMark;
  Ref<Label> _firstDots, _secondDots;  // below their numbers
  Ref<SpriteRenderer> _panel;
};

}  // namespace lumo::Educational::Maths
