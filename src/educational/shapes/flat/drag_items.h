#pragma once

#include "educational/shapes/flat/shape_kinds.h"
#include "toolkit/education/item_interactable.h"

namespace lumo::Educational::Shapes::Flat {

class ItemShapePlace;

// Template "ShapeDraggable". It only draws, moves and tells; its game judges the drop.
class ItemShapeDraggable : public Component {
  FIELDS(Component, _itemInteractable, _sortingBehaviour, _shapeObject, _confettiParticle, _draggableGLowGO, _defScale,
         OffsetVector, DropLayerMask, ZDepth)
  Event<Ref<ItemShapeDraggable>> DragStartEvent, DragEvent, DragEndEvent;
  Event<> DragFinishedEvent;               // it was put down on the building panel
  std::string _contentID;                  // it fits the places of this id
  float _defScale = 1, _scaleUpValue = 1;  // while it waits, and while it is dragged
  Vec2 OffsetVector;                       // from the spot that its game gives it to where it lies
  int DropLayerMask = 0;                   // in these layers anything but an outline is a wrong place for it,
  std::optional<float> ZDepth;             // or else in this depth
  bool IsCorrectlyPlaced = false;
  Ref<HelperGlow> _draggableGLowGO;

  void OnWake() override;
  void SetData(Vec3 rotation, const ShapePropertiesData& shapeData);
  void ResizeCollider();  // to the drawing, but never too small for a finger
  void SetHome(Vec3 localPosition);
  void SetSpot(Vec3 inWorld);
  void ChangeColor(Color color, Color outlineColor);

  // With the collider it can be dragged once it has grown, or shrunk; without it, Spawn leaves that as it is.
  void Spawn(bool enableCollider, float time, Ease ease);
  void Hide(bool enableCollider, float time, Ease ease);
  void GoHome(float moveTime, float scaleTime);  // it can't be taken on the way
  void RestOn(ItemShapePlace& place);            // it is drawn instead of the outline
  void SortAbove(const ItemShapePlace& place);
  void SetRestingSort(int order);
  void SetDraggingSort(int order);
  void SetReturningSort();
  void ShakeObject();
  void EnableCollider(bool enable);
  void PlayParticle() { _confettiParticle->Play(); }

  std::string Kind() const { return KindOf(_shapeObject->_shapeID); }
  Vec2 GetSpriteSize() const { return _size; }  // at scale 1
  bool IsHeld() const { return _itemInteractable->HasDragStarted(); }
  Vec3 HomeInWorld() const { return transform->Parent()->ToWorld(_home); }
  Vec3 SpotInWorld() const { return HomeInWorld() - Vec3(OffsetVector); }

 private:
  Ref<ItemInteractable> _itemInteractable;
  Ref<ItemInteractableSortingBehaviour> _sortingBehaviour;  // may be missing
  Ref<ShapeObject> _shapeObject;
  Ref<ItemParticleSystem> _confettiParticle;
  Vec3 _home;
  Vec2 _size;
};

// Template "ShapePlace": the faint outline of the shape that fits here.
class ItemShapePlace : public Component {
  FIELDS(Component, _shapeObject, _contentGO, _outlineShapeRendererList)
  std::string _shapePlaceID;

  void SetData(Vec3 rotation, const ShapePropertiesData& shapeData);
  void Spawn(float time, Ease ease);
  void SetHighlight(bool on);
  void WrongAction();
  void SetLayerInPicture(int layer) { _shapeObject->Get<SortingGroup>()->order += 2 * layer; }  // for its shape too
  int Order() const { return _shapeObject->Get<SortingGroup>()->order; }
  void ActivateContent(bool active) {
    if (_contentGO) _contentGO->SetActive(active);
  }

 private:
  void SetAlpha(float alpha);
  Ref<ShapeObject> _shapeObject;
  Ref<SceneObject> _contentGO;                                 // is there until a shape fills the place
  std::vector<Ref<SpriteRenderer>> _outlineShapeRendererList;  // what else lights up with it
  Color _shapeDefaultColor;
  bool _isColliding = false;
};

}  // namespace lumo::Educational::Shapes::Flat
