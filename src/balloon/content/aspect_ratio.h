/*
 * Sorts a screen into one of two ratios by looking up its exact size in a list; nothing is
 * calculated from the sides.
 */
#pragma once

#include "engine/engine.h"

namespace lumo::BalloonAdventure {

struct ScreenResolution {
  float Width = 0, Height = 0;
  bool operator==(const ScreenResolution&) const = default;
};

// Tells the known tablets, on which little games are made to fit, from all other screens.
class AspectRatio {
 public:
  enum class Ratio { _4x3, _16x9 };
  Ratio ratio = Ratio::_16x9;

  AspectRatio() = default;
  explicit AspectRatio(ScreenResolution resolution) : ratio(GetRatio(resolution)) {}
  bool operator==(Ratio other) const { return ratio == other; }
  std::string ToString() const { return "Screen aspect ratio is: " + std::string(EnumName(ratio)); }

  static Ratio GetRatio(ScreenResolution resolution) {
    constexpr ScreenResolution _tabletResolutions[] = {
        {2732, 2048}, {2048, 1536}, {1024, 768},  {1920, 1200}, {2560, 1800}, {1280, 800},
        {1536, 1152}, {600, 800},   {2160, 1620}, {1536, 2048}, {2736, 1824}, {2560, 1600},
        {2388, 1668}, {2360, 1640}, {768, 1024},  {2160, 1440}, {2224, 1668}, {1024, 600}};
    // Both numbers must match in their order: 768 by 1024 and 1024 by 768 are both listed, but of
    // 1920 by 1200 only this way round, so 1200 by 1920 gives _16x9.
    return std::ranges::count(_tabletResolutions, resolution) ? Ratio::_4x3 : Ratio::_16x9;
  }
};

}  // namespace lumo::BalloonAdventure
