#include "engine/input/finger.h"

#include <map>

#include "engine/core/per_run.h"
#include "engine/draw/camera.h"
#include "engine/time/time.h"
#include "engine/window/screen.h"

namespace lumo::Finger {

enum class Kind { New, Finger, PalmPerhaps, Palm };  // a Finger has drawn

struct Way {
  double beganAt = -1;  // fingers' numbers come back
  Vec2 from;            // where it lay as the last one came down, lifted or took over
  float length = 0;     // inches: as far as it has been from there
  Kind kind = Kind::New;
};

struct Press {
  Touch touch{-1, TouchPhase::Ended, {}, {}};
  std::map<int, Way> ways;
  int64_t frame = -1;
};
static PerRun<Press> press;

constexpr double kThinks = 0.5;  // seconds that one who draws may lie still

static bool GoesOn(const Touch& touch) { return !IsOver(touch) && Time::Real() < touch.restsSince + kThinks; }
static bool IsBelow(const Touch& touch, const Touch& finger) { return touch.position.y < finger.position.y; }

static Way& WayOf(const Touch& touch) {
  Way& way = press.ways[touch.fingerId];
  if (way.beganAt != touch.beganAt) way = {touch.beganAt, touch.position};
  return way;
}

static void NoteWays() {
  constexpr float kStroke = 0.5f;  // inches: less may be a palm that slides as its hand comes down
  for (const Touch& touch : Input::Touches()) {
    Way& way = WayOf(touch);
    way.length = std::max(way.length, Distance(touch.position, way.from) / Screen::DotsPerInch());
    const bool hasDrawn = touch.fingerId == press.touch.fingerId && way.length > kStroke;
    if (hasDrawn && way.kind == Kind::New) way.kind = Kind::Finger;
  }
}

static void BeginWays() {
  for (const Touch& touch : Input::Touches()) WayOf(touch).from = touch.position, WayOf(touch).length = 0;
}

// What lay beside it and never drew is a palm or a thumb, and slides on with its hand. If it had just come, it may be a
// finger, too.
static void NoteLift(const Touch& lifted) {
  for (const Touch& touch : Input::Touches()) {
    Kind& kind = WayOf(touch).kind;
    if (kind == Kind::Finger) continue;
    if (touch.hasMoved || Time::Real() > touch.beganAt + kThinks) {
      kind = Kind::Palm;
    } else if (touch.beganAt <= lifted.beganAt && kind == Kind::New) {
      kind = Kind::PalmPerhaps;
    }
  }
}

// It comes down right after its finger, or while that draws.
static bool IsPalmOf(const Touch* finger, const Touch& touch) {
  if (!finger || IsOver(*finger) || !IsBelow(touch, *finger)) return false;
  return touch.beganAt < std::max(finger->beganAt, finger->restsSince) + Input::kLanding;
}

// The little finger of a hand that draws brushes the buttons there.
static bool IsBesideSheet(const Touch* finger, const Touch& touch) {
  const bool isOfItsHand = finger && GoesOn(*finger) && (finger->hasMoved || IsPalmOf(finger, touch));
  return isOfItsHand && Input::IsOverUi(touch.fingerId) && !Input::IsOverUi(finger->fingerId);
}

// A palm goes along with its hand, but less far.
static bool DrawsMore(const Touch& touch, const Touch* finger) {
  constexpr float kSlide = 0.1f;  // inches that a palm slides as the hand taps on
  const Way& way = WayOf(touch);
  if (way.kind == Kind::Palm || way.length <= kSlide || !GoesOn(touch)) return false;
  if (!finger) return true;
  const Way& its = WayOf(*finger);
  const bool mayGoOn = its.kind != Kind::New && GoesOn(*finger);
  return !mayGoOn && way.length > its.length * (IsBelow(touch, *finger) ? 1.5f : 1.1f);
}

const Touch& Now() {
  if (std::exchange(press.frame, Time::Frame()) == Time::Frame()) return press.touch;
  const Touch* last = Input::Find(press.touch.fingerId);
  if (last && last->beganAt != press.touch.beganAt) last = nullptr;
  NoteWays();
  const bool lifts = last && IsOver(*last), isPalm = last && WayOf(*last).kind == Kind::PalmPerhaps;
  const bool draws = last && last->hasMoved && GoesOn(*last) && !isPalm;
  if (lifts) NoteLift(*last);
  const Touch* finger = last;
  bool hasCome = false;
  for (const Touch& touch : Input::Touches())
    if (touch.phase != TouchPhase::Began) {
      if (!lifts && DrawsMore(touch, finger)) finger = &touch;
    } else if (IsBesideSheet(last, touch)) {
      WayOf(touch).kind = Kind::Palm;
    } else {
      hasCome = true;
      if (draws && IsBelow(touch, *last)) WayOf(*last).kind = Kind::Finger;
      if (!draws && !IsPalmOf(finger, touch)) finger = &touch;
    }
  if (hasCome || lifts || finger != last) BeginWays();
  if (isPalm && finger != last) WayOf(*last).kind = Kind::Palm;
  press.touch = finger ? *finger : Touch{-1, TouchPhase::Ended, press.touch.position, {}};
  if (finger != last) press.touch.phase = TouchPhase::Began;
  return press.touch;
}

Vec2 Place() { return Camera::Main()->ScreenToWorld(Now().position); }
bool IsOverUi() { return Input::IsOverUi(Now().fingerId); }

}  // namespace lumo::Finger
