#include "puzzles/scene/touch_input.h"

namespace lumo::Puzzles {

REGISTER_TYPE(CrossPlatformInputRoreDiziro)

void CrossPlatformInputRoreDiziro::SetMainCamera(const Ref<Camera>& camera) {
  if (!_MainCamera) _MainCamera = camera;
}

void CrossPlatformInputRoreDiziro::OnUpdate() {
  if (std::exchange<int64_t>(_lastFrame, Time::Frame()) == Time::Frame()) return;
  InputClick = InputUp = InputHold = false;
  if (Input::Touches().empty()) _activeFingerID = -1;
  GiveWayToWhoGoesOn();
  for (const Touch& touch : Input::Touches()) {
    bool began = touch.phase == TouchPhase::Began, isTracked = touch.fingerId == _activeFingerID;
    bool ended = isTracked && touch.phase == TouchPhase::Ended, moved = isTracked && touch.phase == TouchPhase::Moved;
    if (!began && !ended && !moved) continue;
    InputClick = began;
    InputUp = ended;
    InputHold = moved;
    _activeFingerID = ended ? -1 : touch.fingerId;
    InputPosition = touch.position;
    InputWorldPosition = mainCamera()->ScreenToWorld(touch.position);
  }
}

// Or a palm that lands while the child rubs would keep the finger from it until that is lifted.
void CrossPlatformInputRoreDiziro::GiveWayToWhoGoesOn() {
  const Touch* tracked = Input::Find(_activeFingerID);
  if (tracked && !IsAtRest(*tracked)) return;
  for (const Touch& touch : Input::Touches())
    if (touch.hasMoved && IsSweeping(touch)) _activeFingerID = touch.fingerId;
}

void CrossPlatformInputRoreDiziro::OnDisable() {
  InputClick = InputUp = InputHold = false;
  _activeFingerID = -1;
}

}  // namespace lumo::Puzzles
