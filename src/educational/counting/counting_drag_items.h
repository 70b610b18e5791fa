#pragma once

#include "educational/framework/game_base.h"
#include "toolkit/education/item_interactable.h"
#include "toolkit/effects/floating_item.h"

// What the counting games drag, and where to.
namespace lumo::Educational::Counting {

// Template "NumberPlace": the item with its id belongs here.
class CountingPlaceBase : public Component {
  FIELDS(Component, _collider2D, _placeID, _highlight)
  Ref<Collider> _collider2D;
  std::string _placeID;
  Ref<SceneObject> _highlight;  // shown under an item; may be missing

  virtual void AfterCorrectlyAssigned() { SetActive(false); }
  virtual void TouchIn();  // at every step of a drag over it
  virtual void TouchOut();
  virtual void WrongAction() {}

  const Ref<Collider>& GetCollider() const { return _collider2D; }
  void SetID(std::string id) { _placeID = std::move(id); }
  const std::string& GetID() const { return _placeID; }
  void Activate(bool activate) { SetActive(activate); }
  void EnableCollider(bool enable) { _collider2D->SetEnabled(enable); }

 protected:
  bool _isColliding = false;  // for places that react once to a touch
};

// A place that grows under an item, and has a spot for it to land on.
class GrowingPlace : public CountingPlaceBase {
  FIELDS(CountingPlaceBase, _contentTR, _correctPlaceTR)
  Ref<Transform> _contentTR, _correctPlaceTR;

  void TouchIn() override;
  void TouchOut() override;

 protected:
  Ease _swellEase = kDefaultEase;

 private:
  void Swell(float scale);
};

// Its home, the starting position, is a place in its parent.
class CountingDraggableBase : public ItemInteractable {
  FIELDS(ItemInteractable, DropLayerMask, _sortingGroup, _floatingItem, _useFloating, _draggableID)
  static constexpr int kAtRest = 3, kHeld = 15;  // drawing orders
  static constexpr int kPlacesLayer = 8;
  Event<Ref<CountingDraggableBase>> DragEvent, DragStartEvent, DragEndEvent;
  int DropLayerMask = 1 << kPlacesLayer;  // where its places lie

  virtual void Init();  // its size now is the one it rests in
  virtual void ShakeObject() {}
  virtual void Spawn(float size, float time, Ease ease);
  virtual void Hide(float time, Ease ease) { Tween::Scale(this, 0.0f, time).SetEase(ease); }

  void SetListeners();
  const std::string& GetID() const { return _draggableID; }
  void SetID(std::string data) { _draggableID = std::move(data); }
  void SetCanDrag(bool enable) { SetDragEnabled(enable); }
  void Activate(bool activate) { SetActive(activate); }
  void SetSortingOrder(int order) { _sortingGroup->order = order; }
  void SetSortingAfterTime(float timeDelay, int sortingNumber);
  void StartFloating();
  void ShakeAndBack(Callback<> setDragAction) { StartRoutine(ShakeAndBackSequence(std::move(setDragAction))); }
  void EndDrag();  // takes it from a finger that still holds it
  std::vector<Ref<Collider>> Overlaps() const;

  Ref<SortingGroup> _sortingGroup;
  Ref<FloatingItem> _floatingItem;
  bool _useFloating = false;
  std::string _draggableID;

 protected:
  float _defScale = 1;

 private:
  void PickedUp();
  void Moved() { DragEvent(this); }
  void LetGo();
  Routine ShakeAndBackSequence(Callback<> setDragAction);
};

// Template "NumberPlate": a number on a coloured plate, which comes from below.
class ItemAnswerDraggable : public CountingDraggableBase {
  FIELDS(CountingDraggableBase, _contentRenderer, _contentText)
  Ref<SpriteRenderer> _contentRenderer;
  Ref<Label> _contentText;

  void Init() override;
  void SetText(const std::string& text) { _contentText->text = text; }
  void SetColor(const std::string& colorHtml);
  Color GetColor() const { return _contentRenderer->color; }
  void Spawn(float size, float time, Ease ease) override;  // it keeps its size
  void ShakeObject() override;
  // Hidden, and back in its parent: at its home, or where it was at Init.
  void ResetDraggable();
  void Reset() { PutBack(_defPos); }

 protected:
  Vec3 _defPos;  // in its parent
  Ref<Transform> _parent;

 private:
  void PutBack(Vec3 localPosition);
};

}  // namespace lumo::Educational::Counting
