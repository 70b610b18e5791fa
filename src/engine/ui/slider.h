#pragma once

#include "engine/ui/rect_transform.h"
#include "engine/ui/selectable.h"

namespace lumo {

// A value that a finger sets along the rectangle; the knob's and the fill's anchors show it.
class Slider : public Selectable, public BeginDragHandler, public DragHandler, public EndDragHandler {
  FIELDS(Selectable, value, min, max, wholeNumbers, knob, fill, vertical, onChanged)
 public:
  float value = 0, min = 0, max = 1;
  bool wholeNumbers = false, vertical = false;
  Ref<RectTransform> knob, fill;
  Event<float> onChanged;

  void SetValue(float value, bool tell = true);
  void OnEnable() override;
  void OnPointerDown(PointerEvent& event) override;
  void OnBeginDrag(PointerEvent& event) override;
  void OnDrag(PointerEvent& event) override;
  void OnEndDrag(PointerEvent& event) override;

 private:
  void FollowPointer(const PointerEvent& event);
  void ShowValue();
};

}  // namespace lumo
