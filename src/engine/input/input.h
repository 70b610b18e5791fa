#pragma once

#include <vector>

#include "engine/core/math.h"

namespace lumo {

enum class TouchPhase { Began, Moved, Stationary, Ended, Cancelled };

struct Touch {
  int fingerId = -1;  // small and reused; -1 is no finger
  TouchPhase phase = TouchPhase::Began;
  Vec2 position;          // pixels from the bottom left
  Vec2 delta;             // since the last frame
  double restsSince = 0;  // when it began or last went on; a thumb that holds the tablet trembles
  bool hasMoved = false;  // small fingers slip a little
  double beganAt = 0;
};

// It has rested for a second: a palm, or the thumb that holds the tablet. The next finger may have what it has.
bool IsAtRest(const Touch& touch);
// It comes down, or goes on: whatever it passes is touched.
bool IsSweeping(const Touch& touch);
// The child touches or moves something with it, or has dragged it and holds it still, and needs no help. A thumb that
// only holds the tablet is idle after two seconds, even if it has slid before.
bool IsBusy(const Touch& touch);

// The touches of this frame. A pressed mouse is a finger. Nothing captures a touch: any number of items may follow
// fingers at once.
class Input {
 public:
  static const std::vector<Touch>& Touches();
  static const Touch* Find(int fingerId);

  // Whether a finger lies over the user interface; a collider in the world never counts.
  static bool IsOverUi(int fingerId);

  static bool IsChildBusy();  // with any finger

  // What a finger does from the next frame on; the window, tests and replays say so. Nothing gets lost that happens
  // within one frame: it spreads over the next ones.
  static void Press(int finger, Vec2 pixels);
  static void MoveTo(int finger, Vec2 pixels);
  static void Release(int finger);
  static void Cancel(int finger);

  // New presses reach nobody: what a finger was still busy with has gone, or it taps twice.
  static void IgnorePresses(float seconds = kDoubleTap);
  static constexpr float kDoubleTap = 0.5f;  // seconds from one tap to the next, of which a child means only one

  static constexpr float kLanding = 0.08f;  // seconds, in which the fingers of one hand come down
};

}  // namespace lumo
