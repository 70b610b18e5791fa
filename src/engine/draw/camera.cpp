#include "engine/draw/camera.h"

#include "engine/draw/draw_list.h"

namespace lumo {

REGISTER_TYPE(Camera)

Vec3 Camera::ScreenToWorld(Vec2 pixels) const {
  const Vec2 fromCenter = (pixels - Screen::Size() / 2) * (2 * halfHeight / Screen::Size().y);
  Vec2 world = Position() + transform->Right() * fromCenter.x + transform->Up() * fromCenter.y;
  return world;
}

Vec2 Camera::WorldToScreen(Vec3 world) const {
  const float pixelsPerUnit = Screen::Size().y / (2 * halfHeight);
  Vec2 fromCenter = world - Position();
  return Screen::Size() / 2 +
         Vec2{Dot(fromCenter, transform->Right()), Dot(fromCenter, transform->Up())} * pixelsPerUnit;
}

Rect Camera::View() const {
  Affine pose{transform->Right(), transform->Up(), {0, 0, 1}, Position()};
  return BoundsOf(pose, Rect::Around({}, Vec2{Screen::Aspect(), 1} * (2 * halfHeight)));
}

static bool IsMain(const Camera& camera) {
  return !camera.IsDestroyed() && camera.IsActiveAndEnabled() && camera.object->tag == "MainCamera";
}

Ref<Camera> Camera::Main() {
  Camera* main = nullptr;
  bool isOnly = true;
  for (size_t i = 0; i < Count(); ++i) {
    if (!IsMain(*At(i))) continue;
    isOnly = !main;
    main = At(i);
  }
  if (isOnly) return main;
  for (SceneObject* root : RootsNewestFirst())
    for (auto& camera : root->GetAllInChildren<Camera>())
      if (IsMain(*camera)) return camera;
  return nullptr;
}

}  // namespace lumo
