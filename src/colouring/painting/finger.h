#pragma once

#include "engine/engine.h"

// The one finger that paints. Who draws goes on; one that rests, such as the thumb that holds the tablet, gives way to
// the next. A palm may come down with the finger: as long as neither has drawn, the one that moves more paints.
namespace lumo::Colouring::Finger {

struct Press {
  Touch touch{-1, TouchPhase::Ended, {}, {}};
  std::map<int, Vec2> from;  // where each finger lay as this one began, and where this one has drawn to since
  std::optional<double> drewAt;
  int64_t frame = -1;
};
inline PerRun<Press> press;

inline const Touch& Now() {
  constexpr float kSlip = 0.1f;  // inches
  constexpr double kRest = 1;    // seconds
  if (std::exchange(press.frame, Time::Frame()) == Time::Frame()) return press.touch;
  auto way = [](const Touch& touch) {
    return Distance(touch.position, press.from[touch.fingerId]) / Screen::DotsPerInch();
  };
  const Touch *last = Input::Find(press.touch.fingerId), *finger = last;
  const bool isHeld = last && !IsOver(*last);
  const bool isFree = !isHeld || !press.drewAt || Time::Real() > *press.drewAt + kRest;
  for (const Touch& touch : Input::Touches()) {
    const bool drawsFirst = isHeld && !press.drewAt && way(touch) > std::max(way(*finger), kSlip);
    if (drawsFirst || (isFree && touch.phase == TouchPhase::Began)) finger = &touch;
  }
  press.touch = finger ? *finger : Touch{-1, TouchPhase::Ended, press.touch.position, {}};
  if (finger != last) press.touch.phase = TouchPhase::Began;
  if (press.touch.phase == TouchPhase::Began) {
    for (const Touch& touch : Input::Touches()) press.from[touch.fingerId] = touch.position;
    press.drewAt.reset();
  } else if (way(press.touch) > kSlip) {
    press.from[press.touch.fingerId] = press.touch.position;
    press.drewAt = Time::Real();
  }
  return press.touch;
}

inline Vec2 Place() { return Camera::Main()->ScreenToWorld(Now().position); }
inline bool IsOverUi() { return Input::IsOverUi(Now().fingerId); }
inline bool Began() { return Now().phase == TouchPhase::Began; }
inline bool BeganBesideUi() { return Began() && !IsOverUi(); }
inline bool IsUp() { return IsOver(Now()); }  // lifted, cancelled, or never there

}  // namespace lumo::Colouring::Finger
