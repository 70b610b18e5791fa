#include "modules/occupations/scene_helpers.h"

namespace lumo::Occupations {

REGISTER_TYPE(CameraSizeFixer)
REGISTER_TYPE(DraggableObject)

void CameraSizeFixer::SetCameraSizeBasedOnScreenRatio() {
  const float halfWidth = _model.referenceWidth / _model.ReferenceHeight * _model.referenceCameraSize;
  Get<Camera>()->halfHeight = halfWidth / Screen::Aspect();
}

void DraggableObject::SetSprite(const Ref<Sprite>& sprite) {
  _spriteRenderer->sprite = sprite;
  _collider2D->size = _spriteRenderer->DrawnSize();
}

void DraggableObject::ChangeSorting(std::string_view sortingLayerName, int sortingOrder) {
  _spriteRenderer->layer = SortingLayer(sortingLayerName);
  _spriteRenderer->order = sortingOrder;
}

}  // namespace lumo::Occupations
