#pragma once

#include "toolkit/education/click_detector.h"

namespace lumo::Educational::Counting::Pictures {

// A plain answer to a subtraction, which only logs that it was chosen. No scene uses it yet.
class ItemAnswer : public Clickable {
  FIELDS(Clickable, answerText)
  Ref<Label> answerText;
  bool IsTheRightAnswer = false;

  void SetData(const std::string& text, bool isCorrect);
  void OnClick() const { Log::Info(answerText->text); }
};

}  // namespace lumo::Educational::Counting::Pictures
