#pragma once

#include <cstdint>

namespace lumo {

class Time {
 public:
  static double Now();   // game time: scaled, stands still at scale 0
  static float Delta();  // of this frame, scaled
  static float UnscaledDelta();
  static double Real();  // seconds since start, whatever the scale
  static double Unix();  // the date, as seconds since 1970; stepped runs begin at a fixed one
  static int64_t Frame();
  static float Scale();
  static void SetScale(float scale);
};

}  // namespace lumo
