#pragma once

#include "engine/core/listed.h"
#include "engine/scene/scene_object.h"

namespace lumo {

// The window or phone screen, in pixels.
class Screen {
 public:
  static int Width();
  static int Height();
  static Vec2 Size() { return {static_cast<float>(Width()), static_cast<float>(Height())}; }
  static float Aspect() { return Size().x / Size().y; }
  static Rect SafeArea();  // pixels from the lower left; the whole screen where nothing is cut out
  static float DotsPerInch();
  static void SetSize(int width, int height);
  // For tests and pictures of phones with a notch.
  static void SetSafeArea(const Rect& area);
};

// Orthographic; world units, y up, 100 pixels a unit at the designed size.
class Camera : public Component, public Listed<Camera> {
  FIELDS(Component, halfHeight, background, clears, cullingMask, depth)
 public:
  float halfHeight = 7.68f;
  Color background{0.55f, 0.82f, 0.95f, 1};
  bool clears = true;  // off: draws over what earlier cameras drew
  int cullingMask = -1;
  float depth = 0;  // cameras draw in this order

  Vec3 ScreenToWorld(Vec2 pixels) const;  // at depth 0
  Vec2 WorldToScreen(Vec3 world) const;
  Rect View() const;  // what it sees of the world

  // Looked up at each use: the first active camera tagged "MainCamera", newest load first; may be missing.
  static Ref<Camera> Main();
};

}  // namespace lumo
