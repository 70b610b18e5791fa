#pragma once

#include "toolkit/education/click_detector.h"

namespace lumo::Educational::Counting::Pictures {

// A plain answer, for trying out a subtraction's scene: it only logs that it was chosen.
class ItemAnswer : public Clickable {
  FIELDS(Clickable, answerText)
  Ref<Label> answerText;
  bool IsTheRightAnswer = false;

  void SetData(const std::string& text, bool isCorrect);
  void OnClick() const { Log::Info(answerText->text); }
};

}  // namespace lumo::Educational::Counting::Pictures
