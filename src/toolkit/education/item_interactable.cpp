/*
 * Lets one finger at a time drag an item, moves items about by tween, and ties an effect and the
 * drawing order to the drag. The item raises start, drag and end events, and the two behaviours
 * listen only while they are enabled. What follows a drop, such as ResetPosition, is up to those
 * who listen.
 */
#include "toolkit/education/item_interactable.h"

namespace lumo {

REGISTER_TYPE(ItemInteractable)
REGISTER_TYPE(ItemInteractableParticleBehaviour)
REGISTER_TYPE(ItemInteractableSortingBehaviour)

void ItemInteractable::OnEnable() { StartRoutine(RememberHome()); }

Routine ItemInteractable::RememberHome() {
  // Until this has passed the old home still counts, and one set meanwhile by SetStartingPosition
  // is overwritten.
  co_await Seconds(0.01f);  // whoever shows it may still place it
  _startingPosition = transform->LocalPosition();
}

void ItemInteractable::OnBeginDrag(PointerEvent& event) {
  if (!_isDragEnabled || _finger.IsHeld()) return;
  _finger.Take(event.fingerId);
  // A move still running would pull the item away from the finger.
  Tween::KillTarget(transform);
  // Held where it was pressed: a quick finger is far away by the time that its drag is told.
  _offset = Position() - Camera::Main()->ScreenToWorld(event.pressPosition);
  onDragStart.Raise(this);
}

void ItemInteractable::OnDrag(PointerEvent& event) {
  if (!_isDragEnabled || !_finger.IsBy(event.fingerId)) return;
  // Told before the item moves, so listeners still see the place from the previous event.
  onDrag.Raise(this);
  // An item at (2, 1) pressed at (2.5, 1) has the offset (-0.5, 0); with the finger at (4, 3) it
  // stands at (3.5, 3).
  SetPosition(Vec3(Vec2(event.worldPosition) + _offset));
}

void ItemInteractable::OnEndDrag(PointerEvent& event) {
  if (_finger.IsBy(event.fingerId)) Drop();
}

void ItemInteractable::Drop() {
  if (!_isDragEnabled || !HasDragStarted()) return;
  // Let go first, so that listeners already find HasDragStarted() false.
  _finger.LetGo();
  onDragEnd.Raise(this);
}

void ItemInteractable::MoveToLocation(Vec3 location, float duration, bool isLocal, Callback<> onComplete) {
  Tween move = isLocal ? Tween::MoveLocal(this, location, duration) : Tween::Move(this, location, duration);
  move.OnComplete(std::move(onComplete));
}

void ItemInteractable::MoveToLocationWithJump(Vec3 location, float jumpHeight, float duration, bool isLocal,
                                              Callback<> onComplete, Callback<> onJumpStart) {
  // Runs at the top, halfway through, so onJumpStart is called there and not at the beginning. A
  // jump of height 2 to (3, 0) in 1 second spends half a second going to (3, 2) and half coming
  // down.
  auto land = [=, this] {
    onJumpStart();
    MoveToLocation(location, duration / 2, isLocal, onComplete);
  };
  MoveToLocation(location + Vec3(0, jumpHeight), duration / 2, isLocal, {this, land});
}

void ItemInteractable::ResetPosition(float duration, bool isLocal, Callback<> onComplete, bool) {
  Tween::KillTarget(transform);
  MoveToLocation(_startingPosition, duration, isLocal, std::move(onComplete));
}

bool ItemInteractable::IsAtStartingPosition(bool isLocal) const {
  // Compares squares: 1e-10 means closer than 0.00001, which forgives the rounding of a move.
  return ((isLocal ? transform->LocalPosition() : Position()) - _startingPosition).SqrLength() < 1e-10f;
}

void ItemInteractableParticleBehaviour::OnWake() {
  if (startAsDisabled) Hide();
}
void ItemInteractableParticleBehaviour::OnEnable() {
  SC_ItemInteractable->onDragStart.Add(this, &ItemInteractableParticleBehaviour::Show);
  SC_ItemInteractable->onDragEnd.Add(this, &ItemInteractableParticleBehaviour::Hide);
}
void ItemInteractableParticleBehaviour::OnDisable() {
  SC_ItemInteractable->onDragStart.Remove(this, &ItemInteractableParticleBehaviour::Show);
  SC_ItemInteractable->onDragEnd.Remove(this, &ItemInteractableParticleBehaviour::Hide);
}

void ItemInteractableSortingBehaviour::OnEnable() {
  // Only the dragging order comes by itself; the other three wait for a call.
  _itemInteractable->onDragStart.Add(this, &ItemInteractableSortingBehaviour::SetDraggingSort);
}
void ItemInteractableSortingBehaviour::OnDisable() {
  _itemInteractable->onDragStart.Remove(this, &ItemInteractableSortingBehaviour::SetDraggingSort);
}

void ItemInteractableSortingBehaviour::SetOrder(int order) {
  // The group's order stands for all, so the single renderers are left alone.
  if (_useSortingGroup) {
    _sortingGroup->order = order;
    return;
  }
  for (auto& renderer : arrayRenderersToSort) renderer->order = order;
  // With order 5 the renderers get 5 and their backgrounds 4.
  for (auto& renderer : arrayRendererBackgroundsToSort) renderer->order = order - 1;
  if (MR_MeshToSort) MR_MeshToSort->order = order;
}

void ItemInteractableSortingBehaviour::SetStrokeActive(bool val) {
  for (auto& renderer : arrayRendererBackgroundsToSort) renderer->SetEnabled(val);
}

}  // namespace lumo
