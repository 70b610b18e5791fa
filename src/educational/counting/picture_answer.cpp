/*
 * Fills an answer with its text and notes whether it is the right one.
 */
#include "educational/counting/picture_answer.h"

namespace lumo::Educational::Counting::Pictures {

REGISTER_TYPE(ItemAnswer)

void ItemAnswer::SetData(const std::string& text, bool isCorrect) {
  answerText->text = text;
  IsTheRightAnswer = isCorrect;
}

}  // namespace lumo::Educational::Counting::Pictures
