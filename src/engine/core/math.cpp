/*
 * Implements the longer parts of the math header: colour parsing and conversion, wrapping of
 * values and angles, and spring smoothing. Repeat underlies both the hue conversions and
 * DeltaAngle, so its range decides what they must cope with.
 */
#include "engine/core/math.h"

#include <cctype>
#include <cstdio>

namespace lumo {

const Color Color::White{1, 1, 1, 1};
const Color Color::Black{0, 0, 0, 1};
const Color Color::Clear{0, 0, 0, 0};
const Color Color::Red{1, 0, 0, 1};
const Color Color::Green{0, 1, 0, 1};
const Color Color::Blue{0, 0, 1, 1};
const Color Color::Yellow{1, 0.92f, 0.016f, 1};
const Color Color::Gray{0.5f, 0.5f, 0.5f, 1};

// Turns counterclockwise with y pointing up: (1, 0) by 90 degrees gives (0, 1), up to rounding.
Vec2 Rotated(Vec2 v, float degrees) {
  float c = std::cos(degrees * kDegToRad), s = std::sin(degrees * kDegToRad);
  return {v.x * c - v.y * s, v.x * s + v.y * c};
}

static int HexDigit(char c) {
  if (c >= '0' && c <= '9') return c - '0';
  // tolower is undefined for negative values other than EOF, hence the detour through unsigned
  // char.
  c = static_cast<char>(std::tolower(static_cast<unsigned char>(c)));
  return c >= 'a' && c <= 'f' ? c - 'a' + 10 : -1;
}

// Names match exactly, so "Red" is not found.
static bool TryParseName(std::string_view text, Color& color) {
  static const std::pair<std::string_view, Color> names[] = {
      {"white", Color::White},   {"black", Color::Black},      {"clear", Color::Clear},        {"red", Color::Red},
      {"green", Color::Green},   {"blue", Color::Blue},        {"yellow", Color::Yellow},      {"gray", Color::Gray},
      {"grey", Color::Gray},     {"orange", {1, 0.65f, 0, 1}}, {"purple", {0.5f, 0, 0.5f, 1}}, {"cyan", {0, 1, 1, 1}},
      {"magenta", {1, 0, 1, 1}},
  };
  for (auto& [name, value] : names) {
    if (name != text) continue;
    color = value;
    return true;
  }
  return false;
}

bool Color::TryParse(std::string_view text, Color& color) {
  if (TryParseName(text, color)) return true;
  if (!text.empty() && text[0] == '#') text.remove_prefix(1);
  int digits[8];
  // Checked before the loop, as digits has room for eight.
  if (text.size() != 3 && text.size() != 6 && text.size() != 8) return false;
  for (size_t i = 0; i < text.size(); ++i)
    if ((digits[i] = HexDigit(text[i])) < 0) return false;
  // One digit is divided by 15, so f reaches a full 1: "#f80" gives 1, 0.533 and 0.
  if (text.size() == 3) {
    color = {static_cast<float>(digits[0]) / 15, static_cast<float>(digits[1]) / 15, static_cast<float>(digits[2]) / 15,
             1};
    return true;
  }
  auto byte = [&](int i) { return static_cast<float>(digits[i * 2] * 16 + digits[i * 2 + 1]) / 255; };
  color = {byte(0), byte(1), byte(2), text.size() == 8 ? byte(3) : 1};
  return true;
}

// Hue counts in turns, not degrees. Hue 0.25 at full saturation and value gives h 1.5, sector 1
// and f 0.5, so the result is (0.5, 1, 0).
Color Color::FromHsv(float hue, float saturation, float value) {
  float h = Repeat(hue, 1) * 6;
  int sector = static_cast<int>(h);
  float f = h - static_cast<float>(sector);
  float p = value * (1 - saturation), q = value * (1 - saturation * f), t = value * (1 - saturation * (1 - f));
  // Rounding can make Repeat return exactly 1 and the sector 6; the remainder folds that back to
  // red.
  switch (sector % 6) {
    case 0: return {value, t, p, 1};
    case 1: return {q, value, p, 1};
    case 2: return {p, value, t, 1};
    case 3: return {p, q, value, 1};
    case 4: return {t, p, value, 1};
    default: return {value, p, q, 1};
  }
}

void Color::ToHsv(float& hue, float& saturation, float& value) const {
  float high = std::max({r, g, b}), low = std::min({r, g, b}), range = high - low;
  value = high;
  saturation = high > 0 ? range / high : 0;
  hue = 0;
  // Greys have no hue and keep 0; this also avoids dividing by zero.
  if (range <= 0) return;
  // Negative where blue exceeds green, so it is wrapped: magenta's -1/6 becomes 5/6, the same as
  // the blue case gives.
  if (high == r) hue = Repeat((g - b) / range / 6, 1);
  if (high == g) hue = ((b - r) / range + 2) / 6;
  if (high == b) hue = ((r - g) / range + 4) / 6;
}

std::string Color::ToHtml() const {
  auto byte = [](float v) { return static_cast<int>(std::lround(Clamp01(v) * 255)); };
  char text[16];
  std::snprintf(text, sizeof text, "#%02X%02X%02X%02X", byte(r), byte(g), byte(b), byte(a));
  // Opaque colours lose the alpha digits: Gray gives "#808080". An alpha of 0.999 still prints as
  // FF, since the test is on the value itself.
  return a >= 1 ? std::string(text, 7) : text;
}

// An empty rectangle still counts as a point, so a default one stretches the result to the origin.
Rect Rect::Union(const Rect& o) const {
  float left = std::min(x, o.x), bottom = std::min(y, o.y);
  return {left, bottom, std::max(x + width, o.x + o.width) - left, std::max(y + height, o.y + o.height) - bottom};
}

// floor, unlike fmod, wraps negatives upwards: -30 in 360 gives 330. Length must be positive, and
// rounding can make the result equal to it.
float Repeat(float value, float length) {
  return std::clamp(value - std::floor(value / length) * length, 0.0f, length);
}

// The shorter way round, above -180 and up to 180: from 350 to 10 is 20, from 10 to 350 is -20.
float DeltaAngle(float from, float to) {
  float delta = Repeat(to - from, 360);
  return delta > 180 ? delta - 360 : delta;
}

float SmoothDamp(float from, float to, float& velocity, float smoothTime, float deltaTime) {
  if (deltaTime <= 0) return from;
  float omega = 2 / std::max(0.0001f, smoothTime);
  float x = omega * deltaTime;
  // Approximates exp(-x) without calling it; at x = 0.1 both are about 0.905.
  float decay = 1 / (1 + x + 0.48f * x * x + 0.235f * x * x * x);
  float change = from - to;
  float temp = (velocity + omega * change) * deltaTime;
  velocity = (velocity - omega * temp) * decay;
  // From 0 to 10 at rest, with smoothTime 1 and a step of 0.1: decay is about 0.819, temp -2, the
  // result about 0.17 and the velocity about 3.28.
  float result = to + (change + temp) * decay;
  if ((to > from) == (result > to)) {  // never past the target
    velocity = 0;
    return to;
  }
  return result;
}

Vec2 SmoothDamp(Vec2 from, Vec2 to, Vec2& velocity, float smoothTime, float deltaTime) {
  return {SmoothDamp(from.x, to.x, velocity.x, smoothTime, deltaTime),
          SmoothDamp(from.y, to.y, velocity.y, smoothTime, deltaTime)};
}

}  // namespace lumo
