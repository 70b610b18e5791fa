#include "toolkit/interaction/interactable_items.h"

namespace lumo {

REGISTER_TYPE(LumoInteractions::InteractableItemBase)
REGISTER_TYPE(LumoInteractions::DragItemBase)
REGISTER_TYPE(LumoInteractions::DragTargetItemBase)

namespace LumoInteractions {

void InteractableItemBase::Reset() {
  if (!_collider) _collider = Get<lumo::Collider>();
  _isDone = false;
  Enable(true);
}

void InteractableItemBase::Enable(bool isEnabled) {
  if (_isDone) return;
  _isEnabled = isEnabled;
  if (_collider) _collider->SetEnabled(isEnabled);
}

void InteractableItemBase::Done() {
  Enable(false);
  _isDone = true;
}

void DragItemBase::OnBeginDrag(PointerEvent& event) {
  if (!_isEnabled || _finger.IsHeld()) return;
  _finger.Take(event.fingerId);
  // Held where it was pressed: a quick finger is far away by the time that its drag is told.
  _offset = ContentTR->Position() - Camera::Main()->ScreenToWorld(event.pressPosition);
  BeginDragEvent.Raise(this);
}

void DragItemBase::OnDrag(PointerEvent& event) {
  if (!_isEnabled || !_finger.IsBy(event.fingerId)) return;
  Vec2 finger = event.worldPosition;
  ContentTR->SetPosition(Vec3(CenterDragPoint ? finger : finger + _offset));
  DragEvent.Raise(this);
}

void DragItemBase::OnEndDrag(PointerEvent& event) {
  if (!_isEnabled || !_finger.IsBy(event.fingerId)) return;
  _finger.LetGo();
  DragEndEvent.Raise(this);
}

bool DragTargetItemBase::CheckCollision(const Ref<DragItemBase>& dragItem) const {
  if (!_isEnabled || _colliderType != ColliderType::DISTANCE) return false;
  return (TargetPoint() - dragItem->ContentTR->Position()).Length() <= _collisionDistance;
}

void DragTargetItemBase::SetCollisionDistance(float distance) {
  _collisionDistance = distance;
  _colliderType = ColliderType::DISTANCE;
}

}  // namespace LumoInteractions

}  // namespace lumo
