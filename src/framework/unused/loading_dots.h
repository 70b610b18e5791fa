#pragma once

#include "engine/engine.h"

namespace lumo {

// Three dots that come on one after another.
class LoadingDots : public Component {
  FIELDS(Component, arrayDots, speed)
  METHODS(Component, Play, Stop)
  std::vector<Ref<SceneObject>> arrayDots;
  float speed = 0.3f;

  void Play();
  void Stop();
  void OnWake() override { ShowDots(0); }

 private:
  void ShowDots(size_t count);
  Tween _s;
};

}  // namespace lumo
