#include "toolkit/education/click_detector.h"

namespace lumo {

REGISTER_TYPE(ClickDetector)

void ClickDetector::OnUpdate() {
  Ref<Camera> camera = Camera::Main();
  if (!camera) return;
  for (auto& touch : Input::Touches()) {
    if (!_clickEnabled) return;  // the answer to one tap may be that no more are wanted
    if (touch.phase == TouchPhase::Began) ClickDetectedEvent.Raise(HitPoint(camera->ScreenToWorld(touch.position)));
  }
}

Ref<Clickable> ClickDetector::HitPoint(Vec2 p) const {
  for (auto& collider : Query::AllAt(p))
    if (Ref<Clickable> hit = collider->Get<Clickable>()) return hit;
  return nullptr;
}

}  // namespace lumo
