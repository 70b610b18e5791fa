#include "engine/input/input.h"

#include <algorithm>
#include <optional>

#include "engine/core/per_run.h"
#include "engine/input/grip.h"
#include "engine/phases.h"
#include "engine/time/time.h"
#include "engine/window/screen.h"

namespace lumo {
namespace {

struct Action {
  TouchPhase phase;
  Vec2 position;
};

struct Finger {
  int id = -1;
  bool isDown = false;  // as the app has seen it so far
  Vec2 position;
  std::vector<Action> waiting;  // what it did since the last frame
  Vec2 landedAt, restsAt;
  double beganAt = 0, restsSince = 0;
  bool hasMoved = false;

  bool WillBeDown() const {
    if (waiting.empty()) return isDown;
    TouchPhase last = waiting.back().phase;
    return last == TouchPhase::Began || last == TouchPhase::Moved;
  }
};

PerRun<std::vector<Finger>> fingers;  // in order of their presses
PerRun<std::vector<Touch>> touches;
PerRun<double> ignoresPressesUntil = 0;

Finger* FindFinger(int id) {
  auto found = std::ranges::find(fingers, id, &Finger::id);
  return found == fingers.end() ? nullptr : &*found;
}

// One phase a frame, so that whoever drags sees the end of the way before the lift. Moves in a row are one.
std::optional<TouchPhase> NextPhase(Finger& finger, bool pressesWait) {
  if (pressesWait && !finger.isDown) return std::nullopt;
  if (finger.waiting.empty()) return finger.isDown ? std::optional(TouchPhase::Stationary) : std::nullopt;
  const Vec2 start = finger.position;
  const TouchPhase phase = finger.waiting.front().phase;
  auto next = std::ranges::find_if(finger.waiting, [phase](auto& action) { return action.phase != phase; });
  finger.position = std::prev(next)->position;
  finger.waiting.erase(finger.waiting.begin(), next);
  finger.isDown = phase == TouchPhase::Began || phase == TouchPhase::Moved;
  return phase == TouchPhase::Moved && finger.position == start ? TouchPhase::Stationary : phase;
}

void NoteRest(Finger& finger, bool begins) {
  constexpr float kTremble = 0.06f, kSlip = 0.2f;  // inches
  auto hasLeft = [&](Vec2 place, float way) { return Distance(finger.position, place) > way * Screen::DotsPerInch(); };
  if (begins) finger.beganAt = Time::Real(), finger.landedAt = finger.position;
  finger.hasMoved = !begins && (finger.hasMoved || hasLeft(finger.landedAt, kSlip));
  if (!begins && !hasLeft(finger.restsAt, kTremble)) return;
  finger.restsAt = finger.position;
  finger.restsSince = Time::Real();
}

}  // namespace

void FixTouches(bool pressesWait) {
  touches.clear();
  for (Finger& finger : fingers) {
    Vec2 before = finger.position;
    std::optional<TouchPhase> phase = NextPhase(finger, pressesWait);
    if (!phase) continue;
    Vec2 delta = *phase == TouchPhase::Began ? Vec2{} : finger.position - before;
    NoteRest(finger, *phase == TouchPhase::Began);
    touches.push_back({finger.id, *phase, finger.position, delta, finger.restsSince, finger.hasMoved, finger.beganAt});
  }
  std::erase_if(fingers, [](const Finger& finger) { return !finger.isDown && finger.waiting.empty(); });
}

bool ArePressesIgnored() { return Time::Real() < ignoresPressesUntil; }

void CancelAllTouches() {
  for (Finger& finger : fingers) {
    finger.waiting.clear();
    if (finger.isDown) finger.waiting.push_back({TouchPhase::Cancelled, finger.position});
  }
}

bool IsAtRest(const Touch& touch) {
  constexpr double kComesToRest = 1;  // seconds
  return Time::Real() > touch.restsSince + kComesToRest;
}

bool IsSweeping(const Touch& touch) {
  return touch.phase == TouchPhase::Began || (touch.phase == TouchPhase::Moved && !IsAtRest(touch));
}

bool IsBusy(const Touch& touch) {
  constexpr double kComesToRest = 2;  // seconds
  if (IsOver(touch)) return false;
  return Time::Real() < touch.restsSince + kComesToRest || (touch.hasMoved && Grip::HoldsThing(touch.fingerId));
}

const std::vector<Touch>& Input::Touches() { return touches; }

const Touch* Input::Find(int fingerId) {
  auto found = std::ranges::find(touches, fingerId, &Touch::fingerId);
  return found == touches.end() ? nullptr : &*found;
}

bool Input::IsChildBusy() { return std::ranges::any_of(touches, IsBusy); }

void Input::Press(int id, Vec2 pixels) {
  Finger* finger = FindFinger(id);
  if (finger && finger->WillBeDown()) return MoveTo(id, pixels);
  if (ArePressesIgnored()) return;
  if (!finger) finger = &fingers.emplace_back(Finger{.id = id, .position = pixels});
  finger->waiting.push_back({TouchPhase::Began, pixels});
}

void Input::MoveTo(int id, Vec2 pixels) {
  Finger* finger = FindFinger(id);
  if (finger && finger->WillBeDown()) finger->waiting.push_back({TouchPhase::Moved, pixels});
}

static void Lift(int id, TouchPhase phase) {
  Finger* finger = FindFinger(id);
  if (!finger || !finger->WillBeDown()) return;
  Vec2 last = finger->waiting.empty() ? finger->position : finger->waiting.back().position;
  finger->waiting.push_back({phase, last});
}

void Input::IgnorePresses(float seconds) { ignoresPressesUntil = Time::Real() + seconds; }

void Input::Release(int id) { Lift(id, TouchPhase::Ended); }
void Input::Cancel(int id) { Lift(id, TouchPhase::Cancelled); }

}  // namespace lumo
