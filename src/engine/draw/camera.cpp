/*
 * Works out what a camera sees and converts between world, viewport shares and pixels, all by way
 * of Projection and PixelSize. It also keeps the command lists that run with the camera, and finds
 * the main one.
 */
#include "engine/draw/camera.h"

#include "engine/draw/command_list.h"
#include "engine/draw/draw_list.h"
#include "engine/window/screen.h"

namespace lumo {

REGISTER_TYPE(Camera)

Vec2 Camera::PixelSize() const { return target ? target->Size() : Screen::Size(); }

Rect Camera::Projection() const {
  if (projection) return *projection;
  const Vec2 pixels = PixelSize();
  // The height is fixed and the width follows the shape of the target: 1000 by 500 pixels with a
  // halfHeight of 5 see 20 by 10 units.
  return Rect::Around({}, Vec2{pixels.x / pixels.y, 1} * (2 * halfHeight));
}

Affine Camera::Pose() const { return {transform->Right(), transform->Up(), {0, 0, 1}, Position()}; }

Rect Camera::View() const { return BoundsOf(Pose(), Projection()); }

Vec3 Camera::ViewportToWorld(Vec2 share) const {
  const Rect seen = Projection();
  // In a view 20 units wide around the camera, a share of 0.75 lies 5 units to the right. Going
  // through Vec2 drops the depth.
  return Vec2(Pose().Apply(seen.Center() + (share - Vec2{0.5f, 0.5f}) * seen.Size()));
}

Vec2 Camera::WorldToViewport(Vec3 world) const {
  const Rect seen = Projection();
  const Vec2 fromCenter = world - Position();
  // Undoes ViewportToWorld: 5 units to the right, less the left edge at -10, over 20 gives 0.75
  // again.
  return {(Dot(fromCenter, transform->Right()) - seen.x) / seen.width,
          (Dot(fromCenter, transform->Up()) - seen.y) / seen.height};
}

Vec3 Camera::ScreenToWorld(Vec2 pixels) const {
  const Vec2 size = PixelSize();
  return ViewportToWorld({pixels.x / size.x, pixels.y / size.y});
}

Vec2 Camera::WorldToScreen(Vec3 world) const { return WorldToViewport(world) * PixelSize(); }

void Camera::Render() {
  if (target) DrawCamera(*this);
}

void Camera::Attach(CommandList& list, CameraEvent when) {
  // A list is attached once at most; attaching it again moves it to the end, with the new event.
  Detach(list);
  lists_.push_back({&list, when});
}

void Camera::Detach(const CommandList& list) {
  // Lists that are gone are swept out along the way.
  std::erase_if(lists_, [&](const Attached& attached) { return !attached.list || attached.list.Get() == &list; });
}

static bool IsMain(const Camera& camera) {
  return !camera.IsDestroyed() && camera.IsActiveAndEnabled() && camera.object->tag == "MainCamera";
}

Ref<Camera> Camera::Main() {
  Camera* main = nullptr;
  bool isOnly = true;
  for (size_t i = 0; i < Count(); ++i) {
    if (!IsMain(*At(i))) continue;
    // Stays true with one match and turns false at the second. Only then is the scene walked,
    // which takes longer but settles which comes first.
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
