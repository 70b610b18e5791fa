#pragma once

#include "engine/engine.h"

namespace lumo {

// One finger for the whole app, as plain values. A second finger never takes over; it only makes the first one let go
// as soon as that rests.
class CrossPlatformInput : public Component {
  FIELDS(Component)
  static constexpr int kOrder = -100;
  static inline PerRun<bool> InputClick = false;  // touched down in this frame
  static inline PerRun<bool> InputUp = false;     // let go in this frame
  static inline PerRun<bool> InputHold = false;   // has moved since it touched down
  static inline PerRun<Vec3> InputPosition;       // pixels
  static inline PerRun<Vec3> InputWorldPosition;

  static int ActiveFingerID() { return _activeFingerID; }  // -1 when none
  static Ref<Camera> mainCamera();
  static void SetMainCamera(const Ref<Camera>& camera);  // only when there is none

  void OnEnable() override { _mainCamera = Camera::Main(); }
  void OnUpdate() override;

 private:
  static void Follow(const Touch& touch);
  static void Begin(const Touch& touch);
  static void LetGo(Vec2 position);
  static void MoveTo(Vec2 position);

  static inline Ref<Camera> _mainCamera;
  static inline PerRun<int64_t> _lastFrame = -1;  // a second one in the same frame would wipe out what the first saw
  static inline PerRun<int> _activeFingerID = -1;
  static inline PerRun<bool> _tryOtherTouch = false;  // a second finger came: the first is to let go
  static inline PerRun<Vec2> _tryOtherTouchPosition;
};

}  // namespace lumo
