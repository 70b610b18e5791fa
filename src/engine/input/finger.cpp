#include "engine/input/finger.h"

#include <map>

#include "engine/core/per_run.h"
#include "engine/draw/camera.h"
#include "engine/time/time.h"
#include "engine/window/screen.h"

namespace lumo::Finger {

enum class Kind { New, Finger, PalmPerhaps };  // a Finger has drawn

struct Press {
  Touch touch{-1, TouchPhase::Ended, {}, {}};
  Vec2 from;                  // where this one began,
  double since = 0;           // and when
  std::map<int, Kind> kinds;  // of all that may draw
  int64_t frame = -1;
};
static PerRun<Press> press;

static bool GoesOn(const Touch& touch) {
  constexpr double kThinks = 0.5;  // seconds
  return !IsOver(touch) && Time::Real() < touch.restsSince + kThinks;
}
static bool Draws(const Touch& touch) { return touch.hasMoved && GoesOn(touch); }
static bool HasDrawn(const Touch& touch) {
  constexpr float kSettles = 0.5f;  // inches that a palm slides as its hand comes down
  return Draws(touch) && Distance(touch.position, press.from) > kSettles * Screen::DotsPerInch();
}

// What lay beside it and never drew is a palm or a thumb, and slides on with its hand. If it had just come, it may be a
// finger, too.
static void NoteLift() {
  for (const Touch& touch : Input::Touches()) {
    const auto found = press.kinds.find(touch.fingerId);
    if (found == press.kinds.end() || found->second == Kind::Finger) continue;
    if (touch.hasMoved || IsAtRest(touch)) {
      press.kinds.erase(found);
    } else if (touch.beganAt <= press.since) {
      found->second = Kind::PalmPerhaps;
    }
  }
}

// The little finger of a hand that draws brushes the buttons beside the sheet.
static bool IsBesideSheet(const Touch& touch, const Touch* finger) {
  return finger && GoesOn(*finger) && Input::IsOverUi(touch.fingerId) && !Input::IsOverUi(finger->fingerId);
}

const Touch& Now() {
  if (std::exchange(press.frame, Time::Frame()) == Time::Frame()) return press.touch;
  const Touch* last = Input::Find(press.touch.fingerId);
  if (last && last->phase == TouchPhase::Began) last = nullptr;  // fingers' numbers come back
  const Touch* finger = last;
  const bool lifts = last && IsOver(*last), draws = last && Draws(*last);
  const bool isPalm = last && press.kinds[last->fingerId] == Kind::PalmPerhaps;
  if (last && !isPalm && HasDrawn(*last)) press.kinds[last->fingerId] = Kind::Finger;
  if (lifts) NoteLift();
  for (const Touch& touch : Input::Touches())
    if (IsBesideSheet(touch, finger)) {
      press.kinds.erase(touch.fingerId);
    } else if (touch.phase == TouchPhase::Began) {
      press.kinds[touch.fingerId] = Kind::New;
      if (!draws || isPalm) finger = &touch;
    } else if (!lifts && !draws && Draws(touch) && press.kinds.contains(touch.fingerId)) {
      finger = &touch;
    }
  press.touch = finger ? *finger : Touch{-1, TouchPhase::Ended, press.touch.position, {}};
  if (finger == last) return press.touch;
  if (isPalm) press.kinds.erase(last->fingerId);
  press.touch.phase = TouchPhase::Began;
  press.since = Time::Real();
  press.from = press.touch.position;
  return press.touch;
}

Vec2 Place() { return Camera::Main()->ScreenToWorld(Now().position); }
bool IsOverUi() { return Input::IsOverUi(Now().fingerId); }

}  // namespace lumo::Finger
