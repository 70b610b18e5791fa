#include "educational/shapes/flat/drag_items.h"

#include "educational/framework/items/motions.h"
#include "toolkit/effects/effects.h"

namespace lumo::Educational::Shapes::Flat {

REGISTER_TYPE(ItemShapeDraggable)
REGISTER_TYPE(ItemShapePlace)

// Draws it turned, and tells how much room that takes in its parent.
static Vec2 Draw(ShapeObject& drawing, Vec3 rotation, const ShapePropertiesData& shape) {
  drawing.Show(shape);
  drawing.RotateShape(rotation, false, true, 0);
  const SpriteRenderer& fill = *drawing.GetObjectRenderer();
  Vec2 size = fill.sprite->Size() * shape.ShapeData.ShapeSize.y;
  Vec3 across = Rotation::FromAngles(rotation).Apply({size.x, 0, 0});
  Vec3 up = Rotation::FromAngles(rotation).Apply({0, size.y, 0});
  return {std::abs(across.x) + std::abs(up.x), std::abs(across.y) + std::abs(up.y)};
}

// ---- a shape to drag

void ItemShapeDraggable::OnWake() {
  _itemInteractable->onDragStart.Add(this, [this](Ref<ItemInteractable>) {
    Tween::Scale(this, _scaleUpValue, 0.2f);
    DragStartEvent(this);
  });
  _itemInteractable->onDrag.Add(this, [this](Ref<ItemInteractable>) { DragEvent(this); });
  _itemInteractable->onDragEnd.Add(this, [this](Ref<ItemInteractable>) { DragEndEvent(this); });
}

void ItemShapeDraggable::SetData(Vec3 rotation, const ShapePropertiesData& shapeData) {
  _contentID = shapeData.CardID;
  _size = Draw(*_shapeObject, rotation, shapeData);
}

void ItemShapeDraggable::ChangeColor(Color color, Color outlineColor) {
  _shapeObject->GetObjectRenderer()->color = color;
  _shapeObject->_shapeObjectOutlineRenderer->color = outlineColor;
}

void ItemShapeDraggable::ResizeCollider() {
  constexpr float kMargin = 0.1f, kFinger = 2;
  float least = kFinger / _defScale;
  if (auto box = Get<BoxCollider>())
    box->size = {std::max(_size.x + kMargin, least), std::max(_size.y + kMargin, least)};
}

void ItemShapeDraggable::SetHome(Vec3 localPosition) { transform->SetLocalPosition(_home = localPosition); }

void ItemShapeDraggable::SetSpot(Vec3 inWorld) { SetHome(transform->Parent()->ToLocal(inWorld + Vec3(OffsetVector))); }

void ItemShapeDraggable::Spawn(bool enableCollider, float time, Ease ease) {
  Tween::KillTarget(transform);
  if (enableCollider) EnableCollider(false);
  transform->SetLocalScale(0);
  SetActive(true);
  if (_sortingBehaviour) _sortingBehaviour->SetDefaultSort();
  Tween::Scale(this, _defScale, time).SetEase(ease).OnComplete(this, [this, enableCollider] {
    if (enableCollider) EnableCollider(true);
  });
}

void ItemShapeDraggable::Hide(bool enableCollider, float time, Ease ease) {
  EnableCollider(false);
  Tween::Scale(this, 0.0f, time).SetEase(ease).OnComplete(this, [this, enableCollider] {
    if (enableCollider) EnableCollider(true);
  });
}

void ItemShapeDraggable::GoHome(float moveTime, float scaleTime) {
  EnableCollider(false);
  Tween::KillTarget(transform);
  Tween::Scale(this, _defScale, scaleTime);
  Tween::MoveLocal(this, _home, moveTime).OnComplete(this, [this] {
    if (_sortingBehaviour) _sortingBehaviour->SetDefaultSort();
    EnableCollider(true);
  });
}

void ItemShapeDraggable::RestOn(ItemShapePlace& place) {
  place.ActivateContent(false);
  SortAbove(place);
}

void ItemShapeDraggable::SortAbove(const ItemShapePlace& place) { SetRestingSort(place.Order() + 1); }

void ItemShapeDraggable::SetRestingSort(int order) {
  if (!_sortingBehaviour) return;
  _sortingBehaviour->RestingSort() = order;
  _sortingBehaviour->SetRestingSort();
}

void ItemShapeDraggable::SetDraggingSort(int order) {
  if (!_sortingBehaviour) return;
  _sortingBehaviour->DraggingSort() = order;
  _sortingBehaviour->SetDraggingSort();
}

void ItemShapeDraggable::SetReturningSort() {
  if (_sortingBehaviour) _sortingBehaviour->SetReturningSort();
}

void ItemShapeDraggable::ShakeObject() { ShakeInRed(_shapeObject->transform, _shapeObject->GetObjectRenderer()); }

void ItemShapeDraggable::EnableCollider(bool enable) {
  Get<Collider>()->SetEnabled(enable);
  _itemInteractable->SetDragEnabled(enable);
}

// ---- its place

static constexpr float kIdleAlpha = 0.6f;

void ItemShapePlace::SetData(Vec3 rotation, const ShapePropertiesData& shapeData) {
  _shapePlaceID = shapeData.CardID;
  _shapeDefaultColor = _shapeObject->GetObjectRenderer()->color;
  Color outline = _shapeObject->_shapeObjectOutlineRenderer->color;
  Draw(*_shapeObject, rotation, Painted(shapeData, _shapeDefaultColor, outline));
  SetAlpha(kIdleAlpha);
}

void ItemShapePlace::Spawn(float time, Ease ease) {
  SetActive(true);
  PopUp(transform->Parent(), time, ease);  // with the details that lie on it
}

void ItemShapePlace::SetHighlight(bool on) {
  if (on && !_isColliding) Sounds::PlayUnlessPlaying("fx_page17");
  _isColliding = on;
  SetAlpha(on ? 1 : kIdleAlpha);
  for (auto& drawing : _outlineShapeRendererList) drawing->SetAlpha(on ? 1 : kIdleAlpha);
}

void ItemShapePlace::WrongAction() {
  _shapeObject->GetObjectRenderer()->color = Color::Red;
  CallLater(0.1f, {this, [this] {
                     _shapeObject->GetObjectRenderer()->color = _shapeDefaultColor;
                     SetAlpha(kIdleAlpha);
                   }});
}

void ItemShapePlace::SetAlpha(float alpha) {
  _shapeObject->GetObjectRenderer()->SetAlpha(alpha);
  _shapeObject->_shapeObjectOutlineRenderer->SetAlpha(alpha);
}

}  // namespace lumo::Educational::Shapes::Flat
