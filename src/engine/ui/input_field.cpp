#include "engine/ui/input_field.h"

#include "engine/phases.h"

namespace lumo {

REGISTER_TYPE(InputField)

namespace {

Ref<InputField> focused;

bool StartsCharacter(char byte) { return (byte & 0xC0) != 0x80; }

int CountCharacters(std::string_view text) { return static_cast<int>(std::ranges::count_if(text, StartsCharacter)); }

void RemoveLastCharacter(std::string& text) {
  while (!text.empty() && !StartsCharacter(text.back())) text.pop_back();
  if (!text.empty()) text.pop_back();
}

}  // namespace

Ref<InputField> InputField::Focused() { return focused; }
bool InputField::IsFocused() const { return focused == this; }

void InputField::SetText(std::string wanted, bool tell) {
  if (characterLimit > 0)
    while (CountCharacters(wanted) > characterLimit) RemoveLastCharacter(wanted);
  bool changed = text != wanted;
  text = std::move(wanted);
  ShowText();
  if (changed && tell) onChanged.Raise(text);
}

void InputField::ShowText() {
  if (placeholder) placeholder->SetEnabled(text.empty() && !IsFocused());
  if (!label) return;
  label->rich = false;  // what somebody types is no markup
  label->text = password ? std::string(static_cast<size_t>(CountCharacters(text)), '*') : text;
  if (IsFocused()) label->text += '|';
}

void InputField::Focus() {
  if (IsFocused() || !IsInteractable()) return;
  if (focused) focused->Unfocus();
  focused = this;
  EventSystem::Select(object);
  ShowText();
}

void InputField::Unfocus() {
  if (!IsFocused()) return;
  focused = nullptr;
  ShowText();
}

void InputField::Type(std::string_view characters) {
  std::string longer = text;
  for (char byte : characters)
    if (static_cast<unsigned char>(byte) >= ' ' && byte != 127) longer += byte;
  SetText(std::move(longer));
}

void InputField::EraseLast() {
  std::string shorter = text;
  RemoveLastCharacter(shorter);
  SetText(std::move(shorter));
}

void InputField::Submit() {
  Unfocus();
  onSubmitted.Raise(text);
}

void InputField::OnEnable() { ShowText(); }

void InputField::OnDisable() {
  Selectable::OnDisable();
  Unfocus();
}

void InputField::OnPointerClick(PointerEvent&) { Focus(); }

void TypeText(std::string_view text) {
  if (focused) focused->Type(text);
}
void EraseTyped() {
  if (focused) focused->EraseLast();
}
void SubmitTyped() {
  if (focused) focused->Submit();
}

}  // namespace lumo
