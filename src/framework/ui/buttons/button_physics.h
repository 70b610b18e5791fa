#pragma once

#include "engine/engine.h"
#include "engine/input/grip.h"

namespace lumo {

// A button among the game's pictures: its collider is its touch area.
class ButtonPhysics : public Component {
  FIELDS(Component, _buttonCollider2D, TR_Content, buttonEnabled, doScale, onClick, freeOfUI)
  Ref<Transform> TR_Content;  // what grows; its own transform unless set
  bool buttonEnabled = true;
  bool doScale = false;
  Event<> onClick;
  bool freeOfUI = false;  // takes touches that lie over the user interface, too

  virtual void SetButtonEnabled(bool enabled);
  void SetCollider(const Ref<Collider>& collider) { _buttonCollider2D = collider; }
  virtual bool IsTouchColliding(Vec2 screen);
  virtual void OnClicked();
  void OnWake() override;
  void OnUpdate() override;

 protected:
  void ScaleContent(float factor);

  Ref<Collider> _buttonCollider2D;
  int _state = 0;  // 0 idle, 1 pressed
  Vec2 _wp, _pointerDownPosition, _pointerUpPosition;
  Vec3 _scale{1, 1, 1};
  Grip _touch{this};

 private:
  void Press(const Touch& touch);
  void Follow(const Touch& finger);
};

// Only when no other collider lies over it.
class ButtonPhysicsUI : public ButtonPhysics {
 public:
  void SetButtonEnabled(bool enabled) override;  // covers what lies below it all the same
  bool IsTouchColliding(Vec2 screen) override;
  void OnWake() override;
};

}  // namespace lumo
