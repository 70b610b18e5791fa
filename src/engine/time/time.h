#pragma once

#include <cstdint>
#include <string>

namespace lumo {

class Time {
 public:
  static double Now();   // game time: scaled, stands still at scale 0
  static float Delta();  // of this frame, scaled
  static float UnscaledDelta();
  static double Real();  // seconds since start, whatever the scale
  static double Unix();  // the date, as seconds since 1970; stepped runs begin at a fixed one
  // Seconds since the device was switched on, its sleep included. Nobody can set this clock; a new boot has a new id.
  static double SinceBoot();
  static std::string BootId();
  static int64_t Frame();
  static float Scale();
  static void SetScale(float scale);
};

}  // namespace lumo
