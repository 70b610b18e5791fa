#pragma once

#include "framework/ui/buttons/button_physics.h"

namespace lumo::Puzzles {

// An arrow that invites a tap by nudging to the right and back, and leaves with a squash.
struct NudgingArrow {
  void Reset(const Ref<Transform>& arrow);
  void Nudge(const Ref<Transform>& arrow, float speed, float maxX);
  void FlyOff(const Ref<Transform>& arrow, float toX, const Ref<SceneObject>& button);

  bool isAnimOn = false;
  float _direction = 1;
};

// The way to the next round, on a canvas.
class SlideableButton : public Component, public PointerClickHandler {
  FIELDS(Component, TR_SlideElement, OnSwipe, speed, maxX)
  void ResetButton();
  void Hide() { SetActive(false); }
  void ToNext();
  void OnPointerClick(PointerEvent&) override;
  void OnUpdate() override { _arrow.Nudge(TR_SlideElement, speed, maxX); }

 private:
  Ref<Transform> TR_SlideElement;
  Event<> OnSwipe;
  float speed = 1, maxX = 0;
  NudgingArrow _arrow;
};

// The same among the game's pictures. It clicks as the finger comes down, and once until it is reset. No island uses it
// yet.
class SlideButton : public ButtonPhysics {
  FIELDS(ButtonPhysics, TR_Sprite, speed, maxX)
  METHODS(ButtonPhysics, ResetButton, Hide, ToNext)
  void ResetButton();
  void Hide() { SetActive(false); }
  void ToNext();
  void OnUpdate() override;

 private:
  Ref<Transform> TR_Sprite;
  float speed = 1, maxX = 0;
  NudgingArrow _arrow;
};

// A knob on a canvas: slid more than three quarters of the way to its target on the left and let go, it confirms.
class SwipeableButton : public Component,
                        public PointerDownHandler,
                        public PointerUpHandler,
                        public BeginDragHandler,
                        public DragHandler,
                        public EndDragHandler {
  FIELDS(Component, RT_Swipe, RT_Target, Image_Swipe, Image_Body, Text_Instruction)
  METHODS(Component, Show, Hide, ResetPosition, Trigger_ButtonCLick_Exit)
  void SetCallBack(Callback<> action) { _callBack_OnButtonSlide = std::move(action); }
  void Show() { SetActive(true); }
  void Hide();
  void ResetPosition();
  void Trigger_ButtonCLick_Exit();

  void OnPointerDown(PointerEvent&) override { ShowHeld(true); }
  void OnPointerUp(PointerEvent&) override { ShowHeld(false); }
  void OnBeginDrag(PointerEvent& event) override;
  void OnDrag(PointerEvent& event) override;
  void OnEndDrag(PointerEvent& event) override;
  void OnFirstFrame() override;

 private:
  void ShowHeld(bool held);
  Ref<Transform> RT_Swipe, RT_Target;
  Ref<Image> Image_Swipe, Image_Body;
  Ref<Label> Text_Instruction;
  Callback<> _callBack_OnButtonSlide;
  Color _defaultColor;
  bool _isInitialized = false;
  Vec2 _startPosition;
  float _dragLastX = 0;
  Grip _finger{this};
};

// A knob among the game's pictures that follows the finger to the left only, and confirms near its end.
class SwipeButton : public Component {
  FIELDS(Component, swipeable, offset, OnSwipe, minScale, position, buttonSound)
  METHODS(Component, Reset)
  Event<> OnSwipe;
  void Reset();
  void OnWake() override;
  void OnUpdate() override;

 private:
  Ref<Transform> swipeable;
  float offset = 0;  // from its rest to its end
  float minScale = 0.7f;
  Vec2 position{1.62f, -1.18f};  // from the upper left corner, on nearly square screens
  std::string buttonSound = "fx_dooropen";
  Vec2 _minXPos, _maxXPos;
  bool _isElementSelected = false;
};

}  // namespace lumo::Puzzles
