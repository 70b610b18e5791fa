#pragma once

#include "engine/engine.h"

namespace lumo::LayoutSystem {

// For designing a scene: it stands at the world's origin and says what the camera sees.
class LayoutContainer : public Component {
  FIELDS(Component, mainCamera, referenceResolution, match, worldSize, screenSize)
  Ref<Camera> mainCamera;
  Vec2 referenceResolution{800, 600};
  float match = 0;
  Vec2 worldSize, screenSize;
  void OnEnable() override;
};

class LayoutElement : public Component {
  FIELDS(Component, worldSize, screenSize, anchorMin, anchorMax)
  Vec2 worldSize, screenSize;
  Vec2 anchorMin, anchorMax{1, 1};
  Vec2 Center() const { return transform->Position(); }
};

}  // namespace lumo::LayoutSystem
