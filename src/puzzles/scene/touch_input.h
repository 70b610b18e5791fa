#pragma once

#include "engine/engine.h"

namespace lumo::Puzzles {

// The puzzles' one finger, as plain values: the newest takes over. One that rests is neither a click nor a hold.
class CrossPlatformInputRoreDiziro : public Component {
  FIELDS(Component)
  static constexpr int kOrder = -100;
  static inline bool InputClick = false, InputUp = false, InputHold = false;  // in this frame: down, up, moved
  static inline Vec2 InputPosition;                                           // pixels
  static inline Vec2 InputWorldPosition;

  static int ActiveFingerID() { return _activeFingerID; }  // -1 when none

  void OnUpdate() override;
  void OnDisable() override;

 private:
  static inline int _activeFingerID = -1;
  static inline int64_t _lastFrame = -1;  // a second one in the same frame would wipe out what the first has seen
};

}  // namespace lumo::Puzzles
