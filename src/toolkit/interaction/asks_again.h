#pragma once

#include "engine/engine.h"

namespace lumo {

// Where a child chooses: who waits without a touch hears again what to do.
class AsksAgain : public Component {
 public:
  static void Of(const Ref<SceneObject>& choice, std::vector<std::string> questions);  // in turn
  void OnEnable() override { _untouched = 0; }
  void OnUpdate() override;

 private:
  std::vector<std::string> _questions;
  size_t _next = 0;
  float _untouched = 0;  // seconds
};

}  // namespace lumo
