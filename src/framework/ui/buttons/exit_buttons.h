#pragma once

#include "engine/input/grip.h"
#include "framework/ui/buttons/button_scale.h"

namespace lumo {

// By which a child or a grown-up leaves a game. Games get a copy of the template that their module was given.
class AbstractExitButton : public Component {
  FIELDS(Component, _gameExitEvent)

  virtual void Initialize() {}
  // Shares the caller's event.
  virtual void SetListener(std::shared_ptr<Event<>> event) { _sharedExitEvent = std::move(event); }
  virtual void AddListener(Callback<> action) { ExitEvent().Add(std::move(action)); }
  virtual void RemoveListener(const Callback<>& action) { ExitEvent().Remove(action); }
  virtual void RemoveAllListeners() { ExitEvent().Clear(); }
  virtual void Show() { SetActive(true); }
  virtual void Hide() { SetActive(false); }

 protected:
  Event<>& ExitEvent() { return _sharedExitEvent ? *_sharedExitEvent : _gameExitEvent; }
  virtual void Exit();  // with the sound of a turned page

  Event<> _gameExitEvent;
  std::shared_ptr<Event<>> _sharedExitEvent;
};

class TapExitButton : public AbstractExitButton {
  FIELDS(AbstractExitButton, _buttonScale)
  METHODS(AbstractExitButton, OnButtonClick)
  void AddListener(Callback<> action) override { _buttonScale->onClick.Add(std::move(action)); }
  void RemoveListener(const Callback<>& action) override { _buttonScale->onClick.Remove(action); }
  void RemoveAllListeners() override { _buttonScale->onClick.Clear(); }
  void OnButtonClick() { Exit(); }

 private:
  Ref<ButtonScale> _buttonScale;
};

// A knob on a canvas: dragged more than 60 % along its track and let go, it exits.
class SwipeExitButton : public AbstractExitButton,
                        public PointerDownHandler,
                        public PointerUpHandler,
                        public BeginDragHandler,
                        public DragHandler,
                        public EndDragHandler {
  FIELDS(AbstractExitButton, _swipeRectTransform, _swipeTargetPoint, _swipeImage, _bodyImage, _dragToExitText)
  void OnPointerDown(PointerEvent& event) override;
  void OnEndDrag(PointerEvent& event) override;
  void OnBeginDrag(PointerEvent& event) override;
  void OnDrag(PointerEvent& event) override;
  void OnPointerUp(PointerEvent& event) override;
  void ResetPosition();
  static bool IsBetweenPoints(Vec3 point, Vec3 start, Vec3 end);
  void OnFirstFrame() override;
  void OnEnable() override { ResetPosition(); }

 private:
  void ShowHeld(bool held);
  Ref<RectTransform> _swipeRectTransform, _swipeTargetPoint;
  Ref<Image> _swipeImage, _bodyImage;
  Ref<Label> _dragToExitText;
  Color _defaultColor;
  bool _isInitialized = false;
  Grip _finger{this};
  Vec3 _startPosition, _middlePosition, _endPosition;
  Vec2 _dragLastPosition;
};

class ExitButton_AB;

// The same among the game's pictures: the knob is drawn to the far end. No game uses it yet.
class ExitSystem : public AbstractExitButton {
  FIELDS(AbstractExitButton, SR_Back, Text_Instruction, _exitButton_AB, TR_X, buttonCollider2D, _defaultAlpha)
  static inline PerRun<bool> IsInteractive = false;

  void Show() override;
  void Hide() override;
  bool GetIsDrag() const;
  void DoExit();
  void OnFirstFrame() override;
  void OnUpdate() override;

 private:
  void Rest();
  void FadeTo(float back, float instruction);
  void Grab(const Touch& touch, Vec3 world);
  void Follow(const Touch& finger, Vec3 world);
  float KnobPlace(Vec3 world) const;

  Ref<SpriteRenderer> SR_Back;
  Ref<Label> Text_Instruction;
  Ref<ExitButton_AB> _exitButton_AB;
  Ref<Transform> TR_X;
  Ref<Collider> buttonCollider2D;
  Grip _touch{this};
  int _state = 0;  // 0 idle, 1 held
  Vec3 _diffPos;
  float _defaultAlpha = 0.5f;
};

// A developer's switch between the tapped and the dragged button. No scene uses it yet.
class ExitButton_AB : public Component {
  FIELDS(Component, GO_buttonTap, GO_buttonSlide, RichText_text, T_toggle, _isDrag)
  METHODS(Component, ToggleExitButton)
  void ChangeButtons(bool state);
  void ToggleExitButton();
  bool GetIsDrag() const { return _isDrag; }
  void OnFirstFrame() override;

 private:
  Ref<SceneObject> GO_buttonTap, GO_buttonSlide;
  Ref<Label> RichText_text;
  Ref<Toggle> T_toggle;
  bool _isDrag = true;
};

}  // namespace lumo
