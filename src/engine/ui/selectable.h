#pragma once

#include "engine/input/pointer.h"
#include "engine/ui/image.h"

namespace lumo {

// Base of what answers touches: tints its picture while held or switched off.
class Selectable : public Component,
                   public Listed<Selectable>,
                   public PointerDownHandler,
                   public PointerUpHandler,
                   public PointerEnterHandler,
                   public PointerExitHandler {
  FIELDS(Component, interactable, target, normalColor, pressedColor, disabledColor)
 public:
  bool interactable = true;
  Ref<Graphic> target;  // the one on its own object unless set
  Color normalColor, pressedColor{0.85f, 0.85f, 0.85f, 1}, disabledColor{0.7f, 0.7f, 0.7f, 0.6f};

  bool IsInteractable() const;  // its groups allow it too
  void OnPointerDown(PointerEvent& event) override;
  void OnPointerUp(PointerEvent& event) override;
  void OnPointerEnter(PointerEvent& event) override;
  void OnPointerExit(PointerEvent& event) override;
  void OnDisable() override;
  // It was pressed last, and now something outside of it is.
  virtual void OnPressedElsewhere() {}
  // Tints its picture; done by itself at the end of each frame.
  virtual void ShowState();

 private:
  void SetPressed(bool pressed);
  bool pressed_ = false;
};

class Button : public Selectable, public PointerClickHandler {
  FIELDS(Selectable, onClick)
 public:
  Event<> onClick;
  void OnPointerClick(PointerEvent& event) override;
};

class Toggle : public Selectable, public PointerClickHandler {
  FIELDS(Selectable, isOn, check, onChanged)
 public:
  bool isOn = false;
  Ref<Renderer> check;  // seen while on
  Event<bool> onChanged;
  void SetOn(bool on, bool tell = true);
  void OnEnable() override;
  void OnPointerClick(PointerEvent& event) override;
};

}  // namespace lumo
