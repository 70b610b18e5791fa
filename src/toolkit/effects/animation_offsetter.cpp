#include "toolkit/effects/animation_offsetter.h"

namespace lumo {

REGISTER_TYPE(AnimationOffsetter)

void AnimationOffsetter::OnFirstFrame() {
  Ref<Animator> animator = Get<Animator>();
  if (!animator) return;
  for (auto& [name, range, type] : arrayParameters) {
    float value = Random::Range(range.x, range.y);
    animator->SetNumber(name, type == ParamType::INT ? std::trunc(value) : value);
  }
}

}  // namespace lumo
