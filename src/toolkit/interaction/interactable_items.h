#pragma once

#include "engine/engine.h"
#include "engine/input/grip.h"

// For rounds of the two commonest kinds: drag each thing onto its place, or tap the right ones. The controllers of
// interaction_controllers.h judge; a game plays its reactions.
namespace lumo::LumoInteractions {

enum class ColliderType { COLLIDER = 0, DISTANCE = 1 };

class InteractableItemBase : public Component {
  FIELDS(Component, ItemID, ContentTR, ItemCount, _collider)
  std::string ItemID;        // what matches what; "True" marks what is right to tap
  Ref<Transform> ContentTR;  // moves with the finger
  int ItemCount = 0;

  virtual void Reset();
  virtual void Enable(bool isEnabled);  // not once it is done
  virtual void Done();

  bool IsEnabled() const { return _isEnabled; }
  bool IsDone() const { return _isDone; }
  bool Collider() const { return static_cast<bool>(_collider); }

 protected:
  bool _isEnabled = false, _isDone = false;
  Ref<lumo::Collider> _collider;
};

class DragItemBase : public InteractableItemBase, public BeginDragHandler, public DragHandler, public EndDragHandler {
  FIELDS(InteractableItemBase, TargetPointTR, CenterDragPoint)
  Ref<Transform> TargetPointTR;
  Vec3 InitialPosition;
  bool CenterDragPoint = false;  // its middle comes under the finger
  Event<Ref<DragItemBase>> BeginDragEvent, DragEvent, DragEndEvent;

  void OnDrag(PointerEvent& event) override;
  void OnBeginDrag(PointerEvent& event) override;
  void OnEndDrag(PointerEvent& event) override;

  void ResetItem() { SetPosition(InitialPosition); }
  void SetInitialLocation(const Ref<Transform>& location) { InitialPosition = location->Position(); }
  void GetBackToDefaultPosition() { Tween::Move(this, InitialPosition, 0.5f); }

 private:
  Grip _finger{this};
  Vec2 _offset;
};

class DragTargetItemBase : public InteractableItemBase {
  FIELDS(InteractableItemBase, TargetPointTR)
  bool IsHighlighted = false;
  Ref<Transform> TargetPointTR;  // where a matching item lands

  virtual bool CheckCollision(const Ref<DragItemBase>& dragItem) const;
  virtual bool CheckMatch(const Ref<DragItemBase>& dragItem) const { return ItemID == dragItem->ItemID; }
  virtual void Highlight(bool value) { IsHighlighted = value; }

  Vec3 TargetPoint() const { return TargetPointTR->Position(); }
  Vec3 TargetPointLocal() const { return TargetPointTR->LocalPosition(); }
  void SetCollisionDistance(float distance);
  void SetCollisionType(ColliderType type) { _colliderType = type; }

 private:
  float _collisionDistance = 0;
  ColliderType _colliderType = ColliderType::COLLIDER;  // hit by nothing: only distances are judged
};

}  // namespace lumo::LumoInteractions
