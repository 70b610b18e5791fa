#pragma once

#include "engine/draw/mesh.h"
#include "engine/engine.h"
#include "engine/input/grip.h"

namespace lumo {

// Follows the finger that took it and tells what happens; the game decides what a drop means.
class ItemInteractable : public Component, public BeginDragHandler, public DragHandler, public EndDragHandler {
  FIELDS(Component, onDragStart, onDrag, onDragEnd, _isDragEnabled)
  Event<Ref<ItemInteractable>> onDragStart, onDrag, onDragEnd;

  void OnDrag(PointerEvent& event) override;
  void OnBeginDrag(PointerEvent& event) override;
  void OnEndDrag(PointerEvent& event) override;
  void OnWake() override { _collider = Get<Collider>(); }
  void OnEnable() override;

  // Moves that run already go on beside these.
  void MoveToLocation(Vec3 location, float duration, bool isLocal, Callback<> onComplete = nullptr);
  void MoveToLocationWithJump(Vec3 location, float jumpHeight, float duration, bool isLocal,
                              Callback<> onComplete = nullptr,
                              Callback<> onJumpStart = nullptr);  // up above the place, then down onto it
  void ResizeOverTime(float value, float duration) { Tween::Scale(this, value, duration); }

  // Home is where it stands in its parent when it is shown.
  void ResetPosition(float duration, bool isLocal, Callback<> onComplete = nullptr, bool anim = true);
  bool IsAtStartingPosition(bool isLocal) const;
  Vec3 GetStartingPosition() const { return _startingPosition; }
  void SetStartingPosition(Vec3 position) { _startingPosition = position; }

  Ref<Collider> GetCollider() const { return _collider; }
  bool HasDragStarted() const { return _finger.IsHeld(); }
  bool IsDragEnabled() const { return _isDragEnabled; }
  void SetDragEnabled(bool value) { _isDragEnabled = value; }

 protected:
  void Drop();  // as if the finger had let go

  Ref<Collider> _collider;
  Vec2 _offset;  // from the finger to the item
  Vec3 _startingPosition;
  bool _isDragEnabled = true;

 private:
  Routine RememberHome();
  Grip _finger{this};
};

// An effect that shows while its item is dragged. No scene uses it yet.
class ItemInteractableParticleBehaviour : public Component {
  FIELDS(Component, SC_ItemInteractable, GO_Particle, startAsDisabled)
  Ref<ItemInteractable> SC_ItemInteractable;
  Ref<SceneObject> GO_Particle;
  bool startAsDisabled = true;

  void OnWake() override;
  void OnEnable() override;
  void OnDisable() override;

 private:
  void Show() { GO_Particle->SetActive(true); }
  void Hide() { GO_Particle->SetActive(false); }
};

// How far in front an item is drawn: dragged, at rest on a place, on its way back, or else. Outlines stay one behind.
class ItemInteractableSortingBehaviour : public Component {
  FIELDS(Component, _draggingSortOrder, _defaultSortOrder, _restingSortOrder, _returningSortOrder, MR_MeshToSort,
         arrayRenderersToSort, arrayRendererBackgroundsToSort, _useSortingGroup, _sortingGroup)
  Ref<MeshRenderer> MR_MeshToSort;
  std::vector<Ref<SpriteRenderer>> arrayRenderersToSort, arrayRendererBackgroundsToSort;

  void SetDefaultSort() { SetOrder(_defaultSortOrder); }
  void SetDraggingSort() { SetOrder(_draggingSortOrder); }  // by itself, when a drag begins
  void SetRestingSort() { SetOrder(_restingSortOrder); }
  void SetReturningSort() { SetOrder(_returningSortOrder); }
  void SetStrokeActive(bool val);

  int& DraggingSort() { return _draggingSortOrder; }
  int& RestingSort() { return _restingSortOrder; }
  int DefaultSort() const { return _defaultSortOrder; }
  int ReturningSort() const { return _returningSortOrder; }

  void OnWake() override { _itemInteractable = Get<ItemInteractable>(); }
  void OnEnable() override;
  void OnDisable() override;

 private:
  void SetOrder(int order);
  int _draggingSortOrder = 0, _defaultSortOrder = 0, _restingSortOrder = 0, _returningSortOrder = 0;
  bool _useSortingGroup = false;
  Ref<SortingGroup> _sortingGroup;
  Ref<ItemInteractable> _itemInteractable;
};

}  // namespace lumo
