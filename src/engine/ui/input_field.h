#pragma once

#include "engine/text/label.h"
#include "engine/ui/selectable.h"

namespace lumo {

// A line of text to be typed. The window shows a keyboard and sends what is typed while one is focused.
class InputField : public Selectable, public PointerClickHandler {
  FIELDS(Selectable, text, label, placeholder, characterLimit, password, onChanged, onSubmitted)
 public:
  std::string text;
  Ref<Label> label, placeholder;
  int characterLimit = 0;  // 0: none
  bool password = false;
  Event<std::string> onChanged, onSubmitted;

  void SetText(std::string text, bool tell = true);
  void Focus();
  void Unfocus();  // keeps the text, tells nobody
  bool IsFocused() const;
  static Ref<InputField> Focused();
  void Type(std::string_view characters);  // as if typed; more than fits is left out
  void EraseLast();
  void Submit();

  void OnEnable() override;
  void OnDisable() override;
  void OnPointerClick(PointerEvent& event) override;
  void OnPressedElsewhere() override { Unfocus(); }

 private:
  void ShowText();
};

// What the keyboard types goes to the focused one.
void TypeText(std::string_view text);
void PasteText(std::string_view text);
void EraseTyped();
void SubmitTyped();
void MoveToNextField(bool back);  // of the same pop-up, in the order of reading

}  // namespace lumo
