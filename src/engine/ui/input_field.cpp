#include "engine/ui/input_field.h"

#include "engine/core/strings.h"
#include "engine/ui/canvas.h"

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
// Copied lines become one, and what surrounds an address or a password goes.
void PasteText(std::string_view text) {
  std::string line(Trimmed(text));
  std::ranges::replace_if(line, [](char c) { return c == '\n' || c == '\t'; }, ' ');
  TypeText(line);
}

void MoveToNextField(bool back) {
  if (!focused) return;
  const Ref<Canvas> form = focused->GetInParents<Canvas>();
  std::vector<Ref<InputField>> fields = FindAll<InputField>();
  std::erase_if(fields, [&](const Ref<InputField>& field) {
    return field->GetInParents<Canvas>() != form || !field->IsInteractable();
  });
  const float side = Texts::IsRightToLeft(Texts::Language()) ? -1.0f : 1.0f;
  std::ranges::sort(fields, {}, [side](auto& field) {
    const Vec3 place = field->Position();
    return std::pair(std::round(-place.y), place.x * side);
  });
  const size_t count = fields.size(), at = static_cast<size_t>(std::ranges::find(fields, focused) - fields.begin());
  if (at < count) fields[(at + (back ? count - 1 : 1)) % count]->Focus();
}

void EraseTyped() {
  if (focused) focused->EraseLast();
}
// Where several lines have room, it begins the next one.
void SubmitTyped() {
  if (!focused) return;
  focused->label && focused->label->wrap ? focused->SetText(focused->text + '\n') : focused->Submit();
}

}  // namespace lumo
