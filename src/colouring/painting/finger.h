#pragma once

#include "engine/engine.h"

// The one finger that paints. Who draws goes on; one that was only put down, such as the thumb that holds the tablet,
// gives way to the next.
namespace lumo::Colouring::Finger {

struct Press {
  Touch touch{-1, TouchPhase::Ended, {}, {}};
  Vec2 from;
  bool draws = false;
  int64_t frame = -1;
};
inline PerRun<Press> press;

inline const Touch& Now() {
  constexpr float kSlip = 0.1f;  // inches
  if (std::exchange(press.frame, Time::Frame()) == Time::Frame()) return press.touch;
  const Touch* finger = Input::Find(press.touch.fingerId);
  const bool isFree = !finger || IsOver(*finger) || !press.draws;
  for (const Touch& touch : Input::Touches())
    if (isFree && touch.phase == TouchPhase::Began) finger = &touch;
  press.touch = finger ? *finger : Touch{-1, TouchPhase::Ended, press.touch.position, {}};
  if (press.touch.phase == TouchPhase::Began) press.from = press.touch.position, press.draws = false;
  press.draws |= Distance(press.touch.position, press.from) > kSlip * Screen::DotsPerInch();
  return press.touch;
}

inline Vec2 Place() { return Camera::Main()->ScreenToWorld(Now().position); }
inline bool IsOverUi() { return Input::IsOverUi(Now().fingerId); }
inline bool Began() { return Now().phase == TouchPhase::Began; }
inline bool BeganBesideUi() { return Began() && !IsOverUi(); }
inline bool IsUp() { return IsOver(Now()); }  // lifted, cancelled, or never there

}  // namespace lumo::Colouring::Finger
