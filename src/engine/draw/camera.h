#pragma once

#include "engine/core/listed.h"
#include "engine/scene/scene_object.h"

namespace lumo {

class CommandList;
class RenderTexture;

enum class CameraEvent { BeforeScene, AfterScene };

// Orthographic; world units, y up, 100 pixels a unit at the designed size.
class Camera : public Component, public Listed<Camera> {
  FIELDS(Component, halfHeight, background, clears, cullingMask, depth, projection)
 public:
  float halfHeight = 7.68f;
  Color background{0.55f, 0.82f, 0.95f, 1};  // its alpha counts in a target only
  bool clears = true;                        // off: draws over what is there
  int cullingMask = -1;
  float depth = 0;                 // cameras draw in this order, those with a target first
  std::optional<Rect> projection;  // what it sees, measured from its place; in place of halfHeight
  Ref<RenderTexture> target;       // in place of the screen

  Vec2 PixelSize() const;                 // of its target, or of the screen
  Vec3 ScreenToWorld(Vec2 pixels) const;  // at depth 0
  Vec2 WorldToScreen(Vec3 world) const;
  Vec3 ViewportToWorld(Vec2 share) const;  // 0 to 1 from the lower left
  Vec2 WorldToViewport(Vec3 world) const;
  Rect Projection() const;  // the given one, or what follows from halfHeight
  Affine Pose() const;      // place and turn, without scale
  Rect View() const;        // what it sees of the world

  // Draws into its target once, inside the call, even when it is switched off or hidden.
  void Render();
  // The list runs at every draw, in the order of attaching, until it is detached or gone.
  void Attach(CommandList& list, CameraEvent when = CameraEvent::AfterScene);
  void Detach(const CommandList& list);
  struct Attached {
    Ref<CommandList> list;
    CameraEvent when;
  };
  const std::vector<Attached>& Lists() const { return lists_; }

  // Looked up at each use: the first active camera tagged "MainCamera", newest load first; may be missing.
  static Ref<Camera> Main();

 private:
  std::vector<Attached> lists_;
};

}  // namespace lumo
