#pragma once

#include "engine/engine.h"

namespace lumo::Instruments {

// The first picture where the instruments are a program of their own, which they are not yet.
class SplashScreen : public Component {
  FIELDS(Component, targetScene, delay)
  void OnFirstFrame() override;

 private:
  std::string targetScene;
  float delay = 0;
};

}  // namespace lumo::Instruments
