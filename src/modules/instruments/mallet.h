#pragma once

#include "engine/engine.h"

namespace lumo::Instruments {

// Lies beside the instrument until a key is played; then it strikes that key. Its object is the end that is held.
class Mallet : public Component {
  FIELDS(Component, TR_Head, struckAngle)
  void Strike(Vec2 point);
  void OnWake() override;
  void OnDisable() override;

 private:
  Ref<Transform> TR_Head;
  float struckAngle = 125;
  Vec3 _restPlace;
  float _restAngle = 0;
  Tween _strike;
};

}  // namespace lumo::Instruments
