#include "engine/input/finger.h"

#include <map>

#include "engine/core/per_run.h"
#include "engine/draw/camera.h"
#include "engine/time/time.h"
#include "engine/window/screen.h"

namespace lumo::Finger {

struct Press {
  Touch touch{-1, TouchPhase::Ended, {}, {}};
  std::map<int, Vec2> from;  // where each finger lay as this one began, and where this one has drawn to since
  std::optional<double> drewAt;
  int64_t frame = -1;
};
static PerRun<Press> press;

const Touch& Now() {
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

Vec2 Place() { return Camera::Main()->ScreenToWorld(Now().position); }
bool IsOverUi() { return Input::IsOverUi(Now().fingerId); }

}  // namespace lumo::Finger
