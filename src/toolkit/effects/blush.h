#pragma once

#include "engine/engine.h"

namespace lumo {

// What is refused turns red, and its drawing stays to be seen: red as a mere colour would make green and blue black.
// A picture with a material of its own keeps that.
inline void Blush(const Ref<Renderer>& picture) {
  picture->color = Color::Red;
  if (!picture->material) picture->material = Assets::Find<Material>("blush");
}

inline void EndBlush(const Ref<Renderer>& picture, Color own = Color::White) {
  picture->color = own;
  if (picture->material == Assets::Find<Material>("blush")) picture->material = nullptr;
}

}  // namespace lumo
