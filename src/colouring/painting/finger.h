#pragma once

#include "framework/ui/cross_platform_input.h"

// The one finger that paints.
namespace lumo::Colouring::Finger {

inline Vec2 Place() { return Camera::Main()->ScreenToWorld(CrossPlatformInput::InputPosition); }
inline bool IsOverUi() { return Input::IsOverUi(CrossPlatformInput::ActiveFingerID()); }
inline bool Began() { return CrossPlatformInput::InputClick; }
inline bool BeganBesideUi() { return Began() && !IsOverUi(); }

// Lifted, cancelled, or never there.
inline bool IsUp() {
  const Touch* touch = Input::Find(CrossPlatformInput::ActiveFingerID());
  return !touch || touch->phase == TouchPhase::Cancelled;
}

}  // namespace lumo::Colouring::Finger
