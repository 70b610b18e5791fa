#include "engine/input/finger.h"

#include <map>

#include "engine/core/per_run.h"
#include "engine/draw/camera.h"
#include "engine/time/time.h"
#include "engine/window/screen.h"

namespace lumo::Finger {

struct Press {
  Touch touch{-1, TouchPhase::Ended, {}, {}};
  std::map<int, Vec2> from;  // where each that may draw lay when this one began or last drew
  int64_t frame = -1;
};
static PerRun<Press> press;

static float Way(const Touch& touch) {
  const auto from = press.from.find(touch.fingerId);
  return from == press.from.end() ? 0 : Distance(touch.position, from->second) / Screen::DotsPerInch();
}

// Another may go on by drawing. But after a stroke a palm only slides on with its hand, and of two fingers that swipe
// the second would turn another page: then it must have just come.
static void NoteLift(const Touch& lifted) {
  if (!lifted.hasMoved) return;
  for (const Touch& touch : Input::Touches())
    if (touch.hasMoved || IsAtRest(touch)) press.from.erase(touch.fingerId);
}

const Touch& Now() {
  constexpr float kSlip = 0.1f, kSlide = 0.2f;  // inches; a palm slides a little as the hand taps on
  constexpr double kRest = 0.5;                 // seconds
  if (std::exchange(press.frame, Time::Frame()) == Time::Frame()) return press.touch;
  const Touch *last = Input::Find(press.touch.fingerId), *finger = last;
  const bool lifts = last && IsOver(*last);
  const bool isFree = !last || lifts || !last->hasMoved || Time::Real() > last->restsSince + kRest;
  for (const Touch& touch : Input::Touches()) {
    const bool draws = !lifts && Way(touch) > std::max(finger ? Way(*finger) : kSlide, kSlip);
    if (isFree && (draws || touch.phase == TouchPhase::Began)) finger = &touch;
  }
  if (lifts) NoteLift(*last);
  press.touch = finger ? *finger : Touch{-1, TouchPhase::Ended, press.touch.position, {}};
  if (finger != last) press.touch.phase = TouchPhase::Began;
  const bool drew = press.touch.phase == TouchPhase::Began || Way(press.touch) > kSlip;
  for (const Touch& touch : Input::Touches())
    if (drew || touch.phase == TouchPhase::Began) press.from[touch.fingerId] = touch.position;
  return press.touch;
}

Vec2 Place() { return Camera::Main()->ScreenToWorld(Now().position); }
bool IsOverUi() { return Input::IsOverUi(Now().fingerId); }

}  // namespace lumo::Finger
