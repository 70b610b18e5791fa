#pragma once

#include "engine/engine.h"

// Components for the module's scenes that the present ones do without.

namespace lumo::Occupations {

struct CameraSizeModel {
  float referenceCameraSize = 5, referenceWidth = 1920, ReferenceHeight = 1080;
  RECORD(referenceCameraSize, referenceWidth, ReferenceHeight)
};

// Its camera shows the same width of the world on every screen. No scene uses it yet.
class CameraSizeFixer : public Component {
  FIELDS(Component, _model)
 public:
  void OnWake() override { SetCameraSizeBasedOnScreenRatio(); }
  void SetCameraSizeBasedOnScreenRatio();

 private:
  CameraSizeModel _model;
};

// A picture that can be touched wherever it is drawn. No scene uses it yet.
class DraggableObject : public Component {
  FIELDS(Component, _spriteRenderer, _collider2D)
 public:
  Ref<SpriteRenderer> _spriteRenderer;
  Ref<BoxCollider> _collider2D;
  void SetSprite(const Ref<Sprite>& sprite);
  void ChangeSorting(std::string_view sortingLayerName, int sortingOrder);
};

}  // namespace lumo::Occupations
