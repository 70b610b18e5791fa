#pragma once

#include "engine/engine.h"

namespace lumo {

// Whatever picture it shows, it stands with its lower edge on its parent.
inline void StandUpright(const Ref<SpriteRenderer>& picture) {
  picture->transform->SetLocalPosition(Vec3{0, picture->DrawnSize().y * picture->transform->LocalScale().y / 2});
}

}  // namespace lumo
