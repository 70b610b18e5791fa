#include "engine/tween/ease.h"

#include <algorithm>
#include <cmath>

#include "engine/core/math.h"

namespace lumo {

namespace {

constexpr float kUsualOvershoot = 1.70158f;

// Each curve is written once, as it comes in; the others are its mirror images.
enum class Shape { Linear, Sine, Quad, Cubic, Quart, Quint, Expo, Circ, Elastic, Back, Bounce };
enum class Side { In, Out, InOut };

float ElasticIn(float t, float amplitude, float period) {
  float shift = period / (2 * kPi) * std::asin(1 / amplitude);
  return -amplitude * std::exp2(10 * (t - 1)) * std::sin((t - 1 - shift) * 2 * kPi / period);
}

float BounceOut(float t) {
  constexpr float steepness = 7.5625f, width = 2.75f;
  if (t < 1 / width) return steepness * t * t;
  if (t < 2 / width) return steepness * (t - 1.5f / width) * (t - 1.5f / width) + 0.75f;
  if (t < 2.5f / width) return steepness * (t - 2.25f / width) * (t - 2.25f / width) + 0.9375f;
  return steepness * (t - 2.625f / width) * (t - 2.625f / width) + 0.984375f;
}

float In(Shape shape, float t, float strength, float period) {
  switch (shape) {
    case Shape::Linear: return t;
    case Shape::Sine: return 1 - std::cos(t * kPi / 2);
    case Shape::Quad: return t * t;
    case Shape::Cubic: return t * t * t;
    case Shape::Quart: return t * t * t * t;
    case Shape::Quint: return t * t * t * t * t;
    case Shape::Expo: return std::exp2(10 * (t - 1));
    case Shape::Circ: return 1 - std::sqrt(std::max(0.0f, 1 - t * t));
    case Shape::Elastic: return ElasticIn(t, std::max(strength, 1.0f), period);
    case Shape::Back: return t * t * ((strength + 1) * t - strength);
    case Shape::Bounce: return 1 - BounceOut(1 - t);
  }
  return t;
}

}  // namespace

float Eased(Ease ease, float position, float overshootOrAmplitude, float period) {
  if (position <= 0) return 0;
  if (position >= 1) return 1;
  if (ease == Ease::Linear) return position;
  if (ease == Ease::OutQuad) return position * (2 - position);  // nearly all tweens

  int index = static_cast<int>(ease) - 1;
  auto shape = static_cast<Shape>(index / 3 + 1);
  auto side = static_cast<Side>(index % 3);
  float strength = overshootOrAmplitude;
  if (shape == Shape::Back && strength == 0) strength = kUsualOvershoot;
  if (shape == Shape::Back && side == Side::InOut) strength *= 1.525f;  // half the way has to show as much of it
  if (period == 0) period = side == Side::InOut ? 0.45f : 0.3f;

  if (side == Side::In) return In(shape, position, strength, period);
  if (side == Side::Out) return 1 - In(shape, 1 - position, strength, period);
  if (position < 0.5f) return In(shape, position * 2, strength, period) / 2;
  return 1 - In(shape, 2 - position * 2, strength, period) / 2;
}

Curve Curve::Line(float fromTime, float fromValue, float toTime, float toValue) {
  float slope = toTime == fromTime ? 0 : (toValue - fromValue) / (toTime - fromTime);
  return {{fromTime, fromValue, slope, slope}, {toTime, toValue, slope, slope}};
}

float Curve::At(float time) const {
  if (keys.empty()) return 0;
  if (time <= keys.front().time) return keys.front().value;
  if (time >= keys.back().time) return keys.back().value;
  auto next = std::upper_bound(keys.begin(), keys.end(), time, [](float at, const Key& key) { return at < key.time; });
  const Key &from = next[-1], &to = *next;
  if (!std::isfinite(from.outTangent) || !std::isfinite(to.inTangent)) return from.value;  // a step

  float width = to.time - from.time;
  float t = (time - from.time) / width, t2 = t * t, t3 = t2 * t;
  return (2 * t3 - 3 * t2 + 1) * from.value + (t3 - 2 * t2 + t) * width * from.outTangent +
         (3 * t2 - 2 * t3) * to.value + (t3 - t2) * width * to.inTangent;
}

static Curve CurveOf(Ease ease) {
  if (ease == Ease::Linear) return Curve::Line(0, 0, 1, 1);
  constexpr int pieces = 32;
  constexpr float width = 1.0f / pieces, nearby = width / 64;
  Curve curve;
  for (int i = 0; i <= pieces; ++i) {
    float at = static_cast<float>(i) * width;
    float before = std::max(at - nearby, 0.0f), after = std::min(at + nearby, 1.0f);
    float slope = (Eased(ease, after) - Eased(ease, before)) / (after - before);
    curve.keys.push_back({at, Eased(ease, at), slope, slope});
  }
  return curve;
}

void ValueCodec<Curve>::Read(Curve& value, const Data& data, ReadContext& context) {
  if (data.IsNumber()) {
    value = Curve::Line(0, static_cast<float>(data.AsNumber()), 1, static_cast<float>(data.AsNumber()));
  } else if (data.IsText()) {
    Ease ease;
    if (!TryParseEnum(data.AsText(), ease)) context.Fail(data, "there is no ease \"" + data.AsText() + "\"");
    value = CurveOf(ease);
  } else {
    ValueCodec<std::vector<Curve::Key>>::Read(value.keys, data.IsObject() ? data["keys"] : data, context);
    for (size_t i = 1; i < value.keys.size(); ++i)
      if (value.keys[i].time < value.keys[i - 1].time)
        context.Fail(data, "the keys of a curve must be in order of time");
  }
}

Data ValueCodec<Curve>::Write(const Curve& value) { return ValueCodec<std::vector<Curve::Key>>::Write(value.keys); }

}  // namespace lumo
