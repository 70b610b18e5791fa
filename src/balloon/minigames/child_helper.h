#pragma once

#include "engine/engine.h"

namespace lumo::BalloonAdventure {

// The one hint hand of a ride: after a pause without play it shows what the little game wants. Without a hand in the
// scene all calls do nothing.
class ChildHelper : public Component {
  FIELDS(Component, TR_Hand, SR_Hand, TR_HandInner, SR_Selection, totalTimeToWait, timeMove)
  static inline PerRun<Callback<>> CallBackHelpNeeded;  // runs once when the pause is over
  static inline PerRun<std::string> question;           // asked again with each hint, if the little game has one

  static Ref<ChildHelper> Instance() { return _instance; }
  static void Playing();  // the pause begins again
  static void Upgrade();  // and is the next one of `totalTimeToWait`
  static void Stop();
  static void Activate(Vec2 from, Vec2 to);  // shows a drag
  static void Activate(Vec2 from);           // shows a tap

  // What it shows just now: from and to, or the one place to tap.
  const std::vector<Vec2>& Gesture() const { return _gesture; }

  void OnWake() override { _instance = this; }
  void OnUpdate() override;

 private:
  void NextPause();
  void Appear(std::vector<Vec2> gesture);

  static inline Ref<ChildHelper> _instance;
  Ref<Transform> TR_Hand, TR_HandInner;
  Ref<SpriteRenderer> SR_Hand, SR_Selection;
  std::vector<float> totalTimeToWait{5};
  float timeMove = 1;
  size_t indexTime = 0;
  float timeWaitValue = -1;
  Tween _s;
  std::vector<Vec2> _gesture;
};

}  // namespace lumo::BalloonAdventure
