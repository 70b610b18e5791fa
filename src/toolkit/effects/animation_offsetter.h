#pragma once

#include "engine/engine.h"

namespace lumo {

// Lets copies of an animation differ.
class AnimationOffsetter : public Component {
 public:
  enum class ParamType { FLOAT = 0, INT = 1 };
  struct AnimationParameters {
    std::string name = "Offset";
    Vec2 minMaxParams{0, 1};
    ParamType paramType = ParamType::FLOAT;
    RECORD(name, minMaxParams, paramType)
  };
  FIELDS(Component, arrayParameters)
  std::vector<AnimationParameters> arrayParameters;
  void OnFirstFrame() override;
};

}  // namespace lumo
