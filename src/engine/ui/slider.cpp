/*
 * Keeps a number within its range and shows it by moving anchors. Pointer places become shares of
 * the rectangle's length, then values; SetValue bounds and stores them, moves knob and fill, and
 * last tells listeners if the value differs.
 */
#include "engine/ui/slider.h"

namespace lumo {

REGISTER_TYPE(Slider)

void Slider::SetValue(float wanted, bool tell) {
  // The ends may be swapped: min 10 and max 0 still bound the value to 0 up to 10.
  wanted = std::clamp(wanted, std::min(min, max), std::max(min, max));
  if (wholeNumbers) wanted = std::round(wanted);
  bool changed = value != wanted;
  value = wanted;
  ShowValue();
  if (changed && tell) onChanged.Raise(value);
}

void Slider::ShowValue() {
  // Equal ends would divide by zero.
  float share = max == min ? 0 : (value - min) / (max - min);
  if (knob) {
    Vec2 anchor = knob->AnchorMin();
    (vertical ? anchor.y : anchor.x) = share;
    knob->SetAnchors(anchor, anchor);
  }
  if (fill) fill->SetAnchors({0, 0}, vertical ? Vec2{1, share} : Vec2{share, 1});
}

void Slider::FollowPointer(const PointerEvent& event) {
  Rect rect = LocalRectOf(*this);
  float length = vertical ? rect.height : rect.width;
  if (!IsInteractable() || length <= 0) return;
  Vec2 way = transform->ToLocal(event.worldPosition) - rect.Min();
  // With 0 to 10 on a width of 200, a touch at 50 gives 2.5, or 3 in whole numbers.
  SetValue(min + (max - min) * Clamp01((vertical ? way.y : way.x) / length));
}

void Slider::OnEnable() { SetValue(value, false); }

void Slider::OnPointerDown(PointerEvent& event) {
  Selectable::OnPointerDown(event);
  FollowPointer(event);
}

void Slider::OnBeginDrag(PointerEvent& event) { FollowPointer(event); }
void Slider::OnDrag(PointerEvent& event) { FollowPointer(event); }
void Slider::OnEndDrag(PointerEvent&) {}

}  // namespace lumo
