#pragma once

#include "educational/shapes/time/clocks.h"

namespace lumo::Educational::Shapes::Times {

// The hour as a child reads it: from the display or from the hand. -1 when the hand stands between two hours.
inline int ReadClock(const Ref<ClockBase_TimesGames>& clock) {
  if (clock->_clockText) return std::stoi(clock->_clockText->text);
  float hours = -clock.As<AnalogClock>()->_hourArrow->Angles().z / 30;
  if (std::abs(hours - std::round(hours)) > 0.01f) return -1;
  return Utils::Mod(static_cast<int>(std::round(hours)) - 1, 12) + 1;
}

}  // namespace lumo::Educational::Shapes::Times
