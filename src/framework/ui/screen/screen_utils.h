#pragma once

#include "framework/ui/utils.h"

namespace lumo {

// Which sides stop at the safe area; the others reach the screen's edge.
struct SafeSides {
  bool left = false, right = false, top = false, bottom = false;
};

class ScreenUtils {
 public:
  static Vec2 RuntimeScreenSize() {
    return {static_cast<float>(Screen::Width()), static_cast<float>(Screen::Height())};
  }
  static Rect GetScreenRect() { return {0, 0, RuntimeScreenSize().x, RuntimeScreenSize().y}; }
  static WorldBox ScreenBounds2D() { return Utils::ScreenBounds2D(); }
  static Rect GetScreenSafeRect(SafeSides sides);  // its size, centred on the screen
  // Where it is, in the world.
  static WorldBox GetScreenBounds(SafeSides sides, const Ref<Camera>& camera = Camera::Main());
  static float LeftCutOff();  // what the device's frame covers on the left, in world units
};

// A line through numbers: y = slope * x + intercept.
class LineSolver {
 public:
  LineSolver(float slope, float intercept) : _slope(slope), _intercept(intercept) {}
  float SolveUnclamped(float x) const { return _slope * x + _intercept; }
  float Solve(float x, float min, float max) const { return std::min(std::max(SolveUnclamped(x), min), max); }

 private:
  float _slope, _intercept;
};

// Follows the first finger alone.
class ScrollRectFast : public ScrollView {};

class UIProgressSlider : public Component {
  FIELDS(Component, _progressFillArea, _progressFill)
  void UpdateProgress(float value);

 private:
  Ref<RectTransform> _progressFillArea, _progressFill;
};

}  // namespace lumo
