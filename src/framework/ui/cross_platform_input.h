#pragma once

#include "engine/engine.h"

namespace lumo {

// One finger for the whole app, for code that wants no more: tracing, painting, sliding panels. A second finger never
// takes over; it only makes the first one let go as soon as that rests.
class CrossPlatformInput : public Component {
  FIELDS(Component)
  static constexpr int kOrder = -100;
  static inline bool InputClick = false;  // touched down in this frame
  static inline bool InputUp = false;     // let go in this frame
  static inline bool InputHold = false;   // has moved since it touched down
  static inline Vec3 InputPosition;       // pixels
  static inline Vec3 InputWorldPosition;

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
  static inline int64_t _lastFrame = -1;  // a second one in the same frame would wipe out what the first has seen
  static inline int _activeFingerID = -1;
  static inline bool _tryOtherTouch = false;  // a second finger came: the first is to let go
  static inline Vec2 _tryOtherTouchPosition;
};

}  // namespace lumo
