#pragma once

#include "engine/engine.h"

namespace lumo {

// Where a child chooses: who waits without a touch hears again what to do, three times, each after a longer while.
class AsksAgain : public Component {
 public:
  static void Of(const Ref<SceneObject>& choice, const std::string& question);
  void OnEnable() override;
  void OnUpdate() override;

 private:
  std::string _question;
  float _patience = 0, _untouched = 0;  // seconds
};

}  // namespace lumo
