/*
 * Tints a picture by whether its control is held or switched off, and turns clicks into events.
 * The pointer handlers set one pressed flag and tint at once. Whether a control may answer is
 * worked out anew at each call from its own state and the groups above it, so that answer is never
 * stored.
 */
#include "engine/ui/selectable.h"

#include "engine/ui/canvas.h"

namespace lumo {

REGISTER_TYPE(Selectable)
REGISTER_TYPE(Button)
REGISTER_TYPE(Toggle)

static bool GroupsAllow(const Transform* at) {
  if (Listed<CanvasGroup>::Count() == 0) return true;
  // Starts at the control's own object; one refusing group is enough, whatever nearer groups
  // allow.
  for (; at; at = at->Parent().Get()) {
    Ref<CanvasGroup> group = at->Get<CanvasGroup>();
    if (group && group->Enabled() && !group->interactable) return false;
  }
  return true;
}

bool Selectable::IsInteractable() const { return interactable && IsActiveAndEnabled() && GroupsAllow(transform); }

void Selectable::ShowState() {
  if (!target) target = Get<Graphic>();
  if (!target) return;
  target->tint = !IsInteractable() ? disabledColor : pressed_ ? pressedColor : normalColor;
}

void Selectable::SetPressed(bool pressed) {
  pressed_ = pressed;
  ShowState();
}

void Selectable::OnPointerDown(PointerEvent&) { SetPressed(IsInteractable()); }
void Selectable::OnPointerUp(PointerEvent&) { SetPressed(false); }
void Selectable::OnPointerExit(PointerEvent&) { SetPressed(false); }

// Back on what it pressed, the finger still may click.
void Selectable::OnPointerEnter(PointerEvent& event) {
  if (event.pressed == object) SetPressed(IsInteractable());
}

// Otherwise it would come back looking pressed.
void Selectable::OnDisable() { pressed_ = false; }

void Button::OnPointerClick(PointerEvent&) {
  if (IsInteractable()) onClick.Raise();
}

void Toggle::SetOn(bool on, bool tell) {
  bool changed = isOn != on;
  isOn = on;
  // Set even without a change, since OnEnable brings the mark in line with isOn this way.
  if (check) check->SetEnabled(on);
  if (changed && tell) onChanged.Raise(on);
}

void Toggle::OnEnable() { SetOn(isOn, false); }

void Toggle::OnPointerClick(PointerEvent&) {
  if (IsInteractable()) SetOn(!isOn);
}

}  // namespace lumo
