/*
 * Shows the chosen option in a caption and, on a click, a list of options copied from a template.
 * Picking one goes through Close and then SetValue, which raises onChanged if the value is a new
 * one.
 */
#include "engine/ui/dropdown.h"

#include "engine/core/log.h"

namespace lumo {

REGISTER_TYPE(Dropdown)

void Dropdown::SetValue(int wanted, bool tell) {
  // The inner max keeps the upper bound at 0 when there are no options; with three of them, 7
  // becomes 2.
  wanted = std::clamp(wanted, 0, std::max(0, static_cast<int>(options.size()) - 1));
  bool changed = value != wanted;
  value = wanted;
  ShowValue();
  if (changed && tell) onChanged.Raise(value);
}

void Dropdown::ShowValue() {
  if (caption) caption->text = options.empty() ? "" : options.at(static_cast<size_t>(value));
}

void Dropdown::Open() {
  if (IsOpen() || options.empty()) return;
  if (!listTemplate || listTemplate->transform->ChildCount() == 0) {
    Log::Error("the drop-down \"" + object->name + "\" has no list with an item to copy");
    return;
  }
  constexpr int kInFront = 1000;
  list_ = Copy(listTemplate, listTemplate->transform->Parent());
  list_->transform->SetParent(transform);  // a press in the list is none outside of it
  Ref<SortingGroup> group = list_->Get<SortingGroup>();
  if (!group) group = list_->Add<SortingGroup>();
  group->order = kInFront;
  // The template's first child serves option 0 itself and is the model for the others; AddOption
  // then overwrites the text and click handler they were copied with.
  Ref<SceneObject> first = list_->transform->Child(0)->object;
  for (int i = 0; i < static_cast<int>(options.size()); ++i)
    AddOption(i == 0 ? first : Copy(first, list_->transform), i);
  list_->SetActive(true);
  EventSystem::Select(object);
}

void Dropdown::AddOption(const Ref<SceneObject>& item, int index) {
  if (Ref<Label> label = item->GetInChildren<Label>(true)) label->text = options.at(static_cast<size_t>(index));
  Ref<Button> button = item->Get<Button>();
  if (!button) button = item->Add<Button>();
  // Closes first, so list_ is already null when onChanged is raised.
  button->onClick.Set(this, [this, index] {
    Close();
    SetValue(index);
  });
}

void Dropdown::Close() {
  Destroy(list_);
  list_ = nullptr;
}

void Dropdown::OnEnable() { SetValue(value, false); }

void Dropdown::OnDisable() {
  Selectable::OnDisable();
  Close();
}

void Dropdown::OnPointerClick(PointerEvent&) {
  if (!IsInteractable()) return;
  if (IsOpen()) return Close();
  Open();
}

}  // namespace lumo
