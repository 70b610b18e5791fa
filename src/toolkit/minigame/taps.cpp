#include "toolkit/minigame/taps.h"

namespace lumo {

std::vector<Vec2> NewTaps() {
  std::vector<Vec2> taps;
  Ref<Camera> camera = Camera::Main();
  for (const Touch& touch : Input::Touches())
    if (camera && touch.phase == TouchPhase::Began && !Input::IsOverUi(touch.fingerId))
      taps.push_back(camera->ScreenToWorld(touch.position));
  return taps;
}

bool IsPressed(const Ref<Collider>& button) {
  return std::ranges::any_of(NewTaps(), [&](Vec2 tap) { return button->Contains(tap); });
}

}  // namespace lumo
