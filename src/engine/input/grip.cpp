#include "engine/input/grip.h"

#include "engine/input/pointer.h"
#include "engine/time/time.h"

namespace lumo {

static std::vector<Grip*>& Held() {
  static auto* held = new std::vector<Grip*>;  // for as long as the program runs
  return *held;
}

void Grip::Take(int finger) {
  const Touch* touch = Input::Find(finger);
  last_ = touch ? *touch : Touch{.fingerId = finger};
  tookAt_ = Time::Real();
  if (!std::exchange(isHeld_, true)) Held().push_back(this);
}

void Grip::LetGo() {
  if (std::exchange(isHeld_, false)) std::erase(Held(), this);
}

const Touch& Grip::Follow() {
  if (const Touch* touch = isHeld_ ? Input::Find(last_.fingerId) : nullptr) {
    last_ = *touch;
  } else {
    last_.phase = TouchPhase::Cancelled;
    last_.delta = {};
  }
  if (IsOver(last_)) LetGo();
  return last_;
}

const Touch& Grip::Carry() {
  Follow();
  if (!isHeld_ || !HasForgotten(last_, tookAt_)) return last_;
  last_.phase = TouchPhase::Cancelled;
  LetGo();
  return last_;
}

bool Grip::HoldsFast(int finger) {
  const Touch* touch = Input::Find(finger);
  return touch && !IsAtRest(*touch);
}

bool Grip::HoldsThing(int finger) {
  return std::ranges::any_of(Held(), [finger](const Grip* grip) {
    return grip->IsBy(finger) && !dynamic_cast<const DragReadyHandler*>(grip->thing_);
  });
}

bool Grip::HasForgotten(const Touch& touch, double tookAt) {
  constexpr double kForgets = 10;  // seconds: a child may think with a finger on a thing
  return !touch.hasMoved && Time::Real() > std::max(tookAt, touch.restsSince) + kForgets;
}

// Fingers' numbers come back: one that begins is another one.
bool Grip::IsLost() const {
  const Touch* touch = Input::Find(last_.fingerId);
  return !touch || touch->phase == TouchPhase::Began || !thing_->IsActiveAndEnabled();
}

void Grip::LoseHidden() {
  const std::vector<Grip*> held = Held();
  for (Grip* grip : held)
    if (grip->IsLost()) grip->LetGo();
}

}  // namespace lumo
