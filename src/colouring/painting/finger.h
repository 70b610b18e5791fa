#pragma once

#include "engine/engine.h"

// The one finger that paints. Who draws goes on; one that rests, such as the thumb that holds the tablet, gives way to
// the next.
namespace lumo::Colouring::Finger {

struct Press {
  Touch touch{-1, TouchPhase::Ended, {}, {}};
  Vec2 from;           // where it began, or has drawn to since
  double drewAt = -1;  // in seconds
  int64_t frame = -1;
};
inline PerRun<Press> press;

inline const Touch& Now() {
  constexpr float kSlip = 0.1f;  // inches
  constexpr double kRest = 1;    // seconds
  if (std::exchange(press.frame, Time::Frame()) == Time::Frame()) return press.touch;
  const Touch* finger = Input::Find(press.touch.fingerId);
  const bool isFree = !finger || IsOver(*finger) || Time::Real() > press.drewAt + kRest;
  for (const Touch& touch : Input::Touches())
    if (isFree && touch.phase == TouchPhase::Began) finger = &touch;
  press.touch = finger ? *finger : Touch{-1, TouchPhase::Ended, press.touch.position, {}};
  if (press.touch.phase == TouchPhase::Began) press.from = press.touch.position, press.drewAt = -kRest;
  if (Distance(press.touch.position, press.from) > kSlip * Screen::DotsPerInch())
    press.from = press.touch.position, press.drewAt = Time::Real();
  return press.touch;
}

inline Vec2 Place() { return Camera::Main()->ScreenToWorld(Now().position); }
inline bool IsOverUi() { return Input::IsOverUi(Now().fingerId); }
inline bool Began() { return Now().phase == TouchPhase::Began; }
inline bool BeganBesideUi() { return Began() && !IsOverUi(); }
inline bool IsUp() { return IsOver(Now()); }  // lifted, cancelled, or never there

}  // namespace lumo::Colouring::Finger
