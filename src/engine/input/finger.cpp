#include "engine/input/finger.h"

#include <map>

#include "engine/core/per_run.h"
#include "engine/draw/camera.h"
#include "engine/time/time.h"
#include "engine/window/screen.h"

namespace lumo::Finger {

struct Press {
  Touch touch{-1, TouchPhase::Ended, {}, {}};
  std::map<int, Vec2> from;  // where each finger lay when this one began or last drew
  int64_t frame = -1;
};
static PerRun<Press> press;

const Touch& Now() {
  constexpr float kSlip = 0.1f;  // inches
  constexpr double kRest = 0.5;  // seconds
  if (std::exchange(press.frame, Time::Frame()) == Time::Frame()) return press.touch;
  auto way = [](const Touch& touch) {
    return Distance(touch.position, press.from[touch.fingerId]) / Screen::DotsPerInch();
  };
  const Touch *last = Input::Find(press.touch.fingerId), *finger = last;
  const bool isHeld = last && !IsOver(*last);
  const bool isFree = !isHeld || !last->hasMoved || Time::Real() > last->restsSince + kRest;
  for (const Touch& touch : Input::Touches()) {
    const bool draws = isHeld && way(touch) > std::max(way(*finger), kSlip);
    if (isFree && (draws || touch.phase == TouchPhase::Began)) finger = &touch;
  }
  press.touch = finger ? *finger : Touch{-1, TouchPhase::Ended, press.touch.position, {}};
  if (finger != last) press.touch.phase = TouchPhase::Began;
  const bool drew = press.touch.phase == TouchPhase::Began || way(press.touch) > kSlip;
  for (const Touch& touch : Input::Touches())
    if (drew || touch.phase == TouchPhase::Began) press.from[touch.fingerId] = touch.position;
  return press.touch;
}

Vec2 Place() { return Camera::Main()->ScreenToWorld(Now().position); }
bool IsOverUi() { return Input::IsOverUi(Now().fingerId); }

}  // namespace lumo::Finger
