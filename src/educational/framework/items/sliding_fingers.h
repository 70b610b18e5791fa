#pragma once

#include "educational/framework/items/answer_balloon.h"

namespace lumo::Educational {

// Fingers that may slide onto an answer balloon: each tries a balloon only once until it is put down anew.
class SlidingFingers {
 public:
  // Calls touchAt(point, finger) for every finger that has landed or slid in this frame. A thumb at rest trembles.
  void Follow(const auto& touchAt) {
    for (const Touch& touch : Input::Touches()) {
      if (touch.phase == TouchPhase::Began) _tried.erase(touch.fingerId);
      if (IsSweeping(touch)) touchAt(Camera::Main()->ScreenToWorld(touch.position), touch.fingerId);
    }
  }
  bool HasTried(int finger, const Ref<ItemAnswerBalloon>& balloon) { return Utils::Contains(_tried[finger], balloon); }
  void NoteTry(int finger, const Ref<ItemAnswerBalloon>& balloon) { _tried[finger].push_back(balloon); }

 private:
  std::map<int, std::vector<Ref<ItemAnswerBalloon>>> _tried;
};

}  // namespace lumo::Educational
