#pragma once

#include "engine/core/random.h"
#include "engine/engine.h"

namespace lumo {

// A child doesn't meet the middle of things. It takes a teddy by its ear, lets go of it wherever it lies on its bed,
// taps twice what was to be tapped once, or holds the tablet with a thumb on the screen. `Visitor` leads every finger
// of the helpful child through such a hand; what a game says of its play stays as simple as it is.
class Hand {
 public:
  enum Habit { kTapsTwice, kThumbRests, kPlain, kHabits };
  using UseFinger = std::function<void(int finger, TouchPhase phase, Vec2 pixels)>;

  Hand(Habit habit, uint64_t seed, UseFinger use);

  std::string Name() const;

  // All places are pixels, as the child means them. Gives those to which the finger goes instead.
  Vec2 Press(int finger, Vec2 meant);
  Vec2 Move(int finger, Vec2 meant);
  std::vector<Vec2> BeforeRelease(int finger);  // still in hand, frame by frame
  void Release(int finger, bool mayTapAgain);

  void PassFrame();  // what it does by itself
  void LetGo();

  const std::string& Deaf() const { return deaf_; }  // of what was pressed last: see aim.h

 private:
  struct Finger {
    Vec2 pressed, now, away;  // meant; and how far beside that it is
    Ref<Collider> thing;      // that it meant
    Vec2 thingStood;
  };
  void TapAgain();
  void RestThumb();

  Habit habit_;
  RandomGenerator chance_;
  UseFinger use_;
  bool isLeft_, trembles_;
  std::map<int, Finger> fingers_;
  Vec2 thumb_;  // pixels
  struct SecondTap {
    double begins, ends;  // seconds
    Vec2 at;
    bool isDown = false;
  };
  std::optional<SecondTap> secondTap_;
  std::string deaf_;
};

}  // namespace lumo
