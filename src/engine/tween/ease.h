#pragma once

#include <vector>

#include "engine/core/register.h"

namespace lumo {

// A curve follows from its place: three of each shape, in the order of `Shape` in ease.cpp.
// clang-format off
enum class Ease {
  Linear,
  InSine, OutSine, InOutSine,
  InQuad, OutQuad, InOutQuad,
  InCubic, OutCubic, InOutCubic,
  InQuart, OutQuart, InOutQuart,
  InQuint, OutQuint, InOutQuint,
  InExpo, OutExpo, InOutExpo,
  InCirc, OutCirc, InOutCirc,
  InElastic, OutElastic, InOutElastic,
  InBack, OutBack, InOutBack,
  InBounce, OutBounce, InOutBounce,
};
// clang-format on

constexpr Ease kDefaultEase = Ease::OutQuad;

// Position 0 to 1 in, eased position out. Back eases take an overshoot, elastic ones an amplitude and a period;
// 0 means the usual one.
float Eased(Ease ease, float position, float overshootOrAmplitude = 0, float period = 0);

// A curve drawn by a designer: keys with tangents, smooth between them.
struct Curve {
  struct Key {
    float time = 0, value = 0, inTangent = 0, outTangent = 0;
    RECORD(time, value, inTangent, outTangent)
  };
  std::vector<Key> keys;
  RECORD(keys)

  Curve() = default;
  Curve(std::initializer_list<Key> list) : keys(list) {}
  static Curve Line(float fromTime, float fromValue, float toTime, float toValue);

  float At(float time) const;  // holds the ends' values outside the keys
  float Length() const { return keys.empty() ? 0 : keys.back().time; }
};

// In content a curve may also be a number or the name of an ease, over 0 to 1.
template <>
struct ValueCodec<Curve> {
  static void Read(Curve& value, const Data& data, ReadContext& context);
  static Data Write(const Curve& value);
  static void Copy(Curve& to, const Curve& from, const CopyContext&) { to = from; }
};

}  // namespace lumo
