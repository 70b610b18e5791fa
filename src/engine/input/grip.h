#pragma once

#include "engine/input/input.h"
#include "engine/scene/component.h"

namespace lumo {

inline bool IsOver(const Touch& touch) {
  return touch.phase == TouchPhase::Ended || touch.phase == TouchPhase::Cancelled;
}

// Which finger holds a thing. It is held until that finger is lifted or cancelled, and lost when it is hidden in the
// hand: shown again, it follows neither the same press nor another one.
//   Grip _grip{this};
// Either look at the finger in every frame while it is held:
//   Touch finger = _grip.Follow();
//   IsOver(finger) ? Drop() : MoveTo(finger.position);
// or, with pointer events, ask IsHeld as a drag begins, and IsBy(event.fingerId) at what follows.
class Grip {
 public:
  explicit Grip(const Component* thing) : thing_(thing) {}
  Grip(const Grip&) = delete;
  ~Grip() { LetGo(); }

  void Take(int finger);  // from whoever held it
  void LetGo();
  bool IsHeld() const { return isHeld_; }
  bool IsHeldFast() const { return isHeld_ && HoldsFast(last_.fingerId); }
  bool IsBy(int finger) const { return isHeld_ && last_.fingerId == finger; }

  // What the finger does in this frame; with its end the thing is free. One that was lost ends as if cancelled, where
  // it was last seen.
  const Touch& Follow();
  const Touch& Carry();                        // the same for what is carried: a thumb that only rests on it lets go
  const Touch& Last() const { return last_; }  // the same again

  static bool HoldsThing(int finger);  // a list that it moves is none
  static bool HoldsFast(int finger);   // at rest it gives way to the next one
  // It took a thing then and has only rested on it for seconds: a thumb, and no hand that holds it.
  static bool HasForgotten(const Touch& touch, double tookAt);

  static void LoseHidden();  // and those whose finger has gone: as each frame begins

 private:
  bool IsLost() const;

  const Component* thing_;
  Touch last_;
  double tookAt_ = 0;
  bool isHeld_ = false;
};

}  // namespace lumo
