#pragma once

#include "engine/core/math.h"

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

}  // namespace lumo
