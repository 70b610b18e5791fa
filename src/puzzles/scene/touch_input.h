#pragma once

#include "engine/engine.h"

namespace lumo::Puzzles {

// The puzzles' one finger, as plain values: the newest takes over, and one that rests gives way to one that goes on. A
// finger that rests is neither a click nor a hold.
class CrossPlatformInputRoreDiziro : public Component {
  FIELDS(Component, _mainCamera)
  static constexpr int kOrder = -100;
  static inline PerRun<bool> InputClick = false, InputUp = false, InputHold = false;  // in this frame: down, up, moved
  static inline PerRun<Vec2> InputPosition;                                           // pixels
  static inline PerRun<Vec2> InputWorldPosition;

  static int ActiveFingerID() { return _activeFingerID; }  // -1 when none
  static Ref<Camera> mainCamera() { return _MainCamera ? _MainCamera : Camera::Main(); }
  static void SetMainCamera(const Ref<Camera>& camera);  // only when there is none

  void OnWake() override { _MainCamera = _mainCamera; }
  void OnUpdate() override;
  void OnDisable() override;

 private:
  static void GiveWayToWhoGoesOn();
  Ref<Camera> _mainCamera;  // by which touches are seen; the main one where none is named
  static inline Ref<Camera> _MainCamera;
  static inline PerRun<int> _activeFingerID = -1;
  static inline PerRun<int64_t> _lastFrame = -1;  // a second one in the same frame would wipe out what the first saw
};

}  // namespace lumo::Puzzles
