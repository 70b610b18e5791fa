#pragma once

#include "engine/scene/scene_object.h"

namespace lumo {

struct Hit {
  Ref<SceneObject> object;
  bool isUi = false;
};

// What a touch there lands on: the front-most, as drawn, of the user interface's pictures and, while a WorldRaycaster
// is on, of the colliders in the world.
Hit FindHit(Vec2 worldPoint);

}  // namespace lumo
