#pragma once

#include "educational/shapes/flat/shape_kinds.h"
#include "toolkit/education/item_interactable.h"

namespace lumo::Educational::Shapes::Flat {

class ItemShapePlace;

// Template "ShapeDraggable". It only draws, moves and tells; its game judges the drop.
class ItemShapeDraggable : public Component {
  FIELDS(Component, _itemInteractable, _sortingBehaviour, _shapeObject, _confettiParticle, _draggableGLowGO, _defScale)
  Event<Ref<ItemShapeDraggable>> DragStartEvent, DragEvent, DragEndEvent;
  std::string _contentID;                  // it fits the places of this id
  float _defScale = 1, _scaleUpValue = 1;  // while it waits, and while it is dragged
  bool IsCorrectlyPlaced = false;
  Ref<ItemInteractableSortingBehaviour> _sortingBehaviour;
  Ref<HelperGlow> _draggableGLowGO;

  void OnWake() override;
  void SetData(Vec3 rotation, const ShapePropertiesData& shapeData);
  void ResizeCollider();  // to the drawing, but never too small for a finger
  void SetHome(Vec3 localPosition);

  void Spawn(bool enableCollider, float time, Ease ease);
  void Hide(float time, Ease ease);
  void GoHome(float moveTime, float scaleTime);  // it can't be taken on the way
  void RestOn(ItemShapePlace& place);            // it is drawn instead of the outline
  void SortAbove(const ItemShapePlace& place);
  void ShakeObject();
  void EnableCollider(bool enable);
  void PlayParticle() { _confettiParticle->Play(); }

  std::string Kind() const { return KindOf(_shapeObject->_shapeID); }
  Vec2 GetSpriteSize() const { return _size; }  // at scale 1
  bool IsHeld() const { return _itemInteractable->HasDragStarted(); }
  Vec3 HomeInWorld() const { return transform->Parent()->ToWorld(_home); }

 private:
  Ref<ItemInteractable> _itemInteractable;
  Ref<ShapeObject> _shapeObject;
  Ref<ItemParticleSystem> _confettiParticle;
  Vec3 _home;
  Vec2 _size;
};

// Template "ShapePlace": the faint outline of the shape that fits here.
class ItemShapePlace : public Component {
  FIELDS(Component, _shapeObject)
  std::string _shapePlaceID;

  void SetData(Vec3 rotation, const ShapePropertiesData& shapeData);
  void Spawn(float time, Ease ease);
  void SetHighlight(bool on);
  void WrongAction();
  void SetLayerInPicture(int layer) { _shapeObject->Get<SortingGroup>()->order += 2 * layer; }  // for its shape too
  int Order() const { return _shapeObject->Get<SortingGroup>()->order; }
  void ActivateContent(bool active) { _shapeObject->SetActive(active); }

 private:
  void SetAlpha(float alpha);
  Ref<ShapeObject> _shapeObject;
  Color _shapeDefaultColor;
  bool _isColliding = false;
};

}  // namespace lumo::Educational::Shapes::Flat
