/*
 * Turns the touches of each frame into one shared pointer state. The first finger down becomes the
 * active one, and Follow ignores the others except when they touch down. Begin and LetGo set the
 * flags, and both pass the position through MoveTo.
 */
#include "framework/unused/cross_platform_input.h"

namespace lumo {

REGISTER_TYPE(CrossPlatformInput)

Ref<Camera> CrossPlatformInput::mainCamera() {
  if (!_mainCamera) _mainCamera = Camera::Main();
  return _mainCamera;
}

void CrossPlatformInput::SetMainCamera(const Ref<Camera>& camera) {
  if (!_mainCamera) _mainCamera = camera;
}

void CrossPlatformInput::OnUpdate() {
  // The exchange stores this frame and returns the one handled before, so only the first component
  // to update in a frame does the work.
  if (std::exchange<int64_t>(_lastFrame, Time::Frame()) == Time::Frame()) return;
  if (!_mainCamera) return Log::Warning("Main Camera is null");
  // Also frees a finger that vanished without an Ended phase; otherwise no new one could become
  // active.
  if (Input::Touches().empty()) {
    _activeFingerID = -1;
    InputHold = false;
  }
  // Click and up last for one frame, so they are cleared before the touches are read.
  InputClick = InputUp = false;
  for (const Touch& touch : Input::Touches()) Follow(touch);
}

void CrossPlatformInput::Follow(const Touch& touch) {
  if (touch.phase == TouchPhase::Began) return Begin(touch);
  if (touch.fingerId != _activeFingerID) return;
  if (touch.phase == TouchPhase::Ended) return LetGo(touch.position);
  if (touch.phase == TouchPhase::Stationary && _tryOtherTouch) return LetGo(_tryOtherTouchPosition);
  if (touch.phase != TouchPhase::Moved) return;
  InputClick = InputUp = false;
  InputHold = true;
  MoveTo(touch.position);
}

void CrossPlatformInput::Begin(const Touch& touch) {
  if (_activeFingerID == -1) {
    _tryOtherTouch = false;
    _activeFingerID = touch.fingerId;
    InputClick = true;
    InputUp = InputHold = false;
    MoveTo(touch.position);
  } else if (touch.fingerId != _activeFingerID && !_tryOtherTouch) {
    _tryOtherTouch = true;
    // This is the first finger's latest position, not the second's; the release is reported there.
    _tryOtherTouchPosition = InputPosition;
  }
}

void CrossPlatformInput::LetGo(Vec2 position) {
  _activeFingerID = -1;
  _tryOtherTouch = false;
  InputClick = InputHold = false;
  InputUp = true;
  MoveTo(position);
}

void CrossPlatformInput::MoveTo(Vec2 position) {
  InputPosition = position;
  InputWorldPosition = _mainCamera->ScreenToWorld(position);
  InputWorldPosition.z = 0;
}

}  // namespace lumo
