#include "engine/draw/camera.h"

#include "engine/draw/draw_list.h"

namespace lumo {

REGISTER_TYPE(Camera)

Vec3 Camera::ScreenToWorld(Vec2 pixels) const {
  const float unitsPerPixel = 2 * halfHeight / static_cast<float>(Screen::Height());
  Vec2 fromCenter =
      (pixels - Vec2{static_cast<float>(Screen::Width()), static_cast<float>(Screen::Height())} / 2) * unitsPerPixel;
  Vec2 world = Position() + transform->Right() * fromCenter.x + transform->Up() * fromCenter.y;
  return world;
}

Vec2 Camera::WorldToScreen(Vec3 world) const {
  const float pixelsPerUnit = static_cast<float>(Screen::Height()) / (2 * halfHeight);
  Vec2 fromCenter = world - Position();
  return Vec2{static_cast<float>(Screen::Width()), static_cast<float>(Screen::Height())} / 2 +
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
