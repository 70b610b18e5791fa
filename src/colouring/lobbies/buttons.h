#pragma once

#include "engine/engine.h"

namespace lumo::Colouring {

// What the buttons here share: they grow or shrink from the size that they had at first.
class ScalingButton : public Component, public PointerDownHandler {
  FIELDS(Component, scaleTotal, scaleTime, scaleBackTime, onClick)
  Event<> onClick;
  void OnWake() override { _startScale = transform->LocalScale(); }
  void OnDisable() override;

 protected:
  void ResetScale();
  Tween ScaleTo(float factor, float seconds);

  float scaleTotal = 0.2f, scaleTime = 0.1f, scaleBackTime = 0.1f;
  bool _touchDown = false;

 private:
  Vec3 _startScale{1, 1, 1};
};

// Needs several taps in a row; it lights up before the last.
class MultiClickButton : public ScalingButton, public PointerClickHandler {
  FIELDS(ScalingButton, buttonEnabled, maxClickCount, buttonDisableTime, Image_Button_Active, Image_Button_Disabled)
  bool buttonEnabled = true;
  void OnPointerDown(PointerEvent& event) override;
  void OnPointerClick(PointerEvent& event) override;
  void OnEnable() override { SetCount(0); }

 private:
  Routine StartButtonTime();
  void SetCount(int count);

  int maxClickCount = 2, _currentClickCount = 0;
  float buttonDisableTime = 1;
  Ref<Image> Image_Button_Active, Image_Button_Disabled;
};

// Needs to be held.
class TimerButton : public ScalingButton, public PointerUpHandler {
  FIELDS(ScalingButton, buttonEnabled, clickTime, Image_ButtonTimer)
  bool buttonEnabled = true;
  void OnPointerDown(PointerEvent& event) override;
  void OnPointerUp(PointerEvent& event) override;
  void OnUpdate() override;

 private:
  Tween EndHold(float seconds);

  float clickTime = 3, _currentTime = 3;
  Ref<Image> Image_ButtonTimer;  // its fill is the time left
};

// Gives way under the finger and bounces back.
class ButtonScaleLovely : public ScalingButton,
                          public PointerUpHandler,
                          public PointerExitHandler,
                          public PointerClickHandler {
  FIELDS(ScalingButton, clickEase, bounceEase)
  METHODS(ScalingButton, Bounce)
  void Bounce();  // by itself, to catch the eye
  void OnPointerDown(PointerEvent& event) override;
  void OnPointerUp(PointerEvent& event) override;
  void OnPointerExit(PointerEvent& event) override;
  void OnPointerClick(PointerEvent&) override { onClick(); }

 private:
  Ease clickEase = Ease::Linear;
  Curve bounceEase{{0, 0}, {1, 1}};
};

class PointerDownDetector : public Component, public PointerDownHandler {
  FIELDS(Component, onPointerDown)
  Event<> onPointerDown;
  void OnPointerDown(PointerEvent&) override { onPointerDown(); }
};

// Tells of a swipe that began in a rectangle, by the side from which the next thing comes.
class DetectorScrollFinger : public Component {
  FIELDS(Component, canvasRect, swipeLeft, swipeRight)
  Event<> swipeLeft, swipeRight;
  void OnUpdate() override;
  void OnDisable() override { _startPosition.reset(); }

 private:
  Ref<RectTransform> canvasRect;
  std::optional<Vec2> _startPosition;
};

}  // namespace lumo::Colouring
