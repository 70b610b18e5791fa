#pragma once

#include "engine/engine.h"

namespace lumo::Puzzles {

// The puzzles' one finger, as plain values: the newest takes over. One that rests is neither a click nor a hold.
class CrossPlatformInputRoreDiziro : public Component {
  FIELDS(Component)
  static constexpr int kOrder = -100;
  static inline PerRun<bool> InputClick = false, InputUp = false, InputHold = false;  // in this frame: down, up, moved
  static inline PerRun<Vec2> InputPosition;                                           // pixels
  static inline PerRun<Vec2> InputWorldPosition;

  static int ActiveFingerID() { return _activeFingerID; }  // -1 when none

  void OnUpdate() override;
  void OnDisable() override;

 private:
  static inline PerRun<int> _activeFingerID = -1;
  static inline PerRun<int64_t> _lastFrame = -1;  // a second one in the same frame would wipe out what the first saw
};

}  // namespace lumo::Puzzles
