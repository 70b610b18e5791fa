#pragma once

#include "engine/engine.h"
#include "engine/input/grip.h"

namespace lumo {

// A thing that fingers hold, for games in which the topmost of many lying things is taken. Derive from it, or from
// DraggableBase; it registers itself.
class InteractableBase : public Component {
  FIELDS(Component, ID, selfInit, interactableLayer, _interactCondition)
  Ref<Collider> col;  // on the same object
  bool isInteracted = false;
  Grip grip{this};            // the manager's
  std::string ID;             // free for the games
  Vec2 touchPosition;         // of the finger that holds it, in the world
  Vec2 touchDelta;            // its last move; zero while it is still
  Vec2 touchOffset;           // from the object to the finger when it was taken
  Vec2 deltaSum;              // the way the finger went with it
  bool selfInit = true;       // else the game calls Init when it is ready
  int interactableLayer = 0;  // the higher one is taken; of equal ones the one that registered later

  virtual void Init();
  virtual void Run() {}  // every frame while the manager is on
  virtual void OnInteractBegin(Vec2 touchPosition);
  virtual void OnInteractMove(Vec2 touchPosition);
  virtual void OnInteractStatic(Vec2 touchPosition);
  virtual void OnInteractEnd();
  virtual void Clear();  // ends its tweens and routines

  bool GetInteractCondition() const { return _interactCondition; }
  void SetInteractableCondition(bool condition) { _interactCondition = condition; }  // who holds it keeps it
  void OnFirstFrame() override;

 private:
  bool _interactCondition = true;
};

// Follows the finger, held where it was taken.
class DraggableBase : public InteractableBase {
  FIELDS(InteractableBase)
  void OnInteractMove(Vec2 touchPosition) override;
  virtual bool DragCondition() { return true; }
  virtual void OnDragConditionMet() { Drag(); }
  virtual void OnDragConditionNotMet() {}
  void Drag();
};

// Hands each finger to the topmost interactable under it. Made by the first one that registers, unless a scene has one.
class ManagerInteractions : public Component {
  FIELDS(Component, allowMultiTouch)
  static constexpr int MAX_TOUCH_DETECT_COUNT = 30;
  static constexpr int kOrder = -20;
  static inline Ref<ManagerInteractions> instance;
  bool allowMultiTouch = false;  // else one thing is held at a time
  Event<> OnInactive;            // it is being switched off

  static void Register(const Ref<InteractableBase>& interactable);
  static void SetState(bool active);
  bool IsActive() const { return _isActive; }
  void SetIsActive(bool active) { _isActive = active; }
  Ref<InteractableBase> FindObjectForTouch(Vec2 position);
  void UpdateTouches();

  void OnWake() override;
  void OnUpdate() override;

 private:
  void Follow(const Touch& touch, Vec2 point);
  void Begin(int finger, Vec2 point);
  static bool IsOnlyRestedOn(const InteractableBase& thing);
  void HandOver(InteractableBase& held, int finger, Vec2 point);
  void Lift(int finger);
  void LetGo(int finger);
  void EndForgotten();

  std::vector<Ref<InteractableBase>> _arrayInteractableBase;
  std::array<Ref<InteractableBase>, MAX_TOUCH_DETECT_COUNT> _touchReferences;  // by finger
  bool _isTouchReferencesDirty = false;
  bool _isActive = false;
  bool isElementSelected = false;
  int selectedFingerID = -1;
};

}  // namespace lumo
