/*
 * Small value types for points, colours and rectangles, with the arithmetic on them mostly inline.
 * Vec2 and Vec3 convert into each other implicitly, which decides which overload a mixed
 * expression picks and where depth is lost. Colours are floats with 1 as full strength, and angles
 * passed to functions here are in degrees.
 */
#pragma once

#include <algorithm>
#include <cmath>
#include <string>
#include <string_view>

namespace lumo {

constexpr float kPi = 3.14159265358979f;
constexpr float kDegToRad = kPi / 180.0f;
constexpr float kRadToDeg = 180.0f / kPi;

struct Vec2 {
  float x = 0, y = 0;

  Vec2 operator-() const { return {-x, -y}; }
  // The operand is a copy and both sums are formed before the assignment, so v += v works.
  Vec2& operator+=(Vec2 o) { return *this = {x + o.x, y + o.y}; }
  Vec2& operator-=(Vec2 o) { return *this = {x - o.x, y - o.y}; }
  Vec2& operator*=(float s) { return *this = {x * s, y * s}; }
  Vec2& operator/=(float s) { return *this = {x / s, y / s}; }
  // Compares exactly, without tolerance; results of different calculations may differ in the last
  // bit.
  bool operator==(const Vec2&) const = default;

  // Saves the root where lengths are only compared, as long as the limit is squared too.
  float SqrLength() const { return x * x + y * y; }
  float Length() const { return std::sqrt(SqrLength()); }
  Vec2 Normalized() const {
    float length = Length();
    // A vector too short to have a reliable direction gives zero instead of a division by nearly
    // nothing. (3, 4) gives (0.6, 0.8).
    return length > 1e-5f ? Vec2{x / length, y / length} : Vec2{};
  }
};

inline Vec2 operator+(Vec2 a, Vec2 b) { return {a.x + b.x, a.y + b.y}; }
inline Vec2 operator-(Vec2 a, Vec2 b) { return {a.x - b.x, a.y - b.y}; }
// Multiplies component by component, which suits scaling; Dot gives the scalar product.
inline Vec2 operator*(Vec2 a, Vec2 b) { return {a.x * b.x, a.y * b.y}; }
inline Vec2 operator*(Vec2 a, float s) { return {a.x * s, a.y * s}; }
inline Vec2 operator*(float s, Vec2 a) { return {a.x * s, a.y * s}; }
inline Vec2 operator/(Vec2 a, float s) { return {a.x / s, a.y / s}; }

// A 2D point is a 3D one at depth 0, and a 3D point gives up its depth where a 2D one is wanted.
struct Vec3 {
  float x = 0, y = 0, z = 0;

  constexpr Vec3() = default;
  constexpr Vec3(float x, float y, float z = 0) : x(x), y(y), z(z) {}
  constexpr Vec3(Vec2 v, float z = 0) : x(v.x), y(v.y), z(z) {}
  // Implicit, so a Vec3 passed to a function taking Vec2 drops z without a cast or a warning.
  constexpr operator Vec2() const { return {x, y}; }

  Vec3 operator-() const { return {-x, -y, -z}; }
  Vec3& operator+=(Vec3 o) { return *this = {x + o.x, y + o.y, z + o.z}; }
  Vec3& operator-=(Vec3 o) { return *this = {x - o.x, y - o.y, z - o.z}; }
  Vec3& operator*=(float s) { return *this = {x * s, y * s, z * s}; }
  bool operator==(const Vec3&) const = default;

  float SqrLength() const { return x * x + y * y + z * z; }
  float Length() const { return std::sqrt(SqrLength()); }
  Vec3 Normalized() const {
    float length = Length();
    return length > 1e-5f ? Vec3{x / length, y / length, z / length} : Vec3{};
  }
};

inline Vec3 operator+(Vec3 a, Vec3 b) { return {a.x + b.x, a.y + b.y, a.z + b.z}; }
// The mixed forms are needed: with conversions both ways, the compiler could not choose between
// the 2D and the 3D operator. The depth of the 3D side is kept.
inline Vec3 operator+(Vec3 a, Vec2 b) { return {a.x + b.x, a.y + b.y, a.z}; }
inline Vec3 operator+(Vec2 a, Vec3 b) { return {a.x + b.x, a.y + b.y, b.z}; }
inline Vec3 operator-(Vec3 a, Vec3 b) { return {a.x - b.x, a.y - b.y, a.z - b.z}; }
inline Vec3 operator-(Vec3 a, Vec2 b) { return {a.x - b.x, a.y - b.y, a.z}; }
// The 2D side counts as depth 0, so the result has the negated depth of b.
inline Vec3 operator-(Vec2 a, Vec3 b) { return {a.x - b.x, a.y - b.y, -b.z}; }
inline Vec3 operator*(Vec3 a, Vec3 b) { return {a.x * b.x, a.y * b.y, a.z * b.z}; }
inline Vec3 operator*(Vec3 a, float s) { return {a.x * s, a.y * s, a.z * s}; }
inline Vec3 operator*(float s, Vec3 a) { return {a.x * s, a.y * s, a.z * s}; }
inline Vec3 operator/(Vec3 a, float s) { return {a.x / s, a.y / s, a.z / s}; }

// Measured in the plane even for 3D points: (0, 0, 0) and (3, 4, 12) are 5 apart. For the full
// distance, take the Length of the Vec3 difference.
inline float Distance(Vec2 a, Vec2 b) { return (a - b).Length(); }
inline float Dot(Vec2 a, Vec2 b) { return a.x * b.x + a.y * b.y; }
// Positive when b lies counterclockwise from a, negative when clockwise, zero when they are
// parallel: (1, 0) and (0, 1) give 1.
inline float Cross(Vec2 a, Vec2 b) { return a.x * b.y - a.y * b.x; }
Vec2 Rotated(Vec2 v, float degrees);

// Opaque white by default, which leaves another colour unchanged when multiplied. Components are
// not limited to 0 to 1 here; ToHtml clamps them as it writes.
struct Color {
  float r = 1, g = 1, b = 1, a = 1;

  bool operator==(const Color&) const = default;
  Color WithAlpha(float alpha) const { return {r, g, b, alpha}; }

  // "#rgb", "#rrggbb", "#rrggbbaa" (the hash may be missing) or a plain name such as "red"; false leaves the colour.
  static bool TryParse(std::string_view text, Color& color);
  static Color FromHsv(float hue, float saturation, float value);
  // Leaves out alpha, and FromHsv returns an opaque colour, so a round trip needs WithAlpha to
  // restore it.
  void ToHsv(float& hue, float& saturation, float& value) const;
  std::string ToHtml() const;

  // Only declared here, since Color is still incomplete inside its own body; the values are in the
  // source file.
  static const Color White, Black, Clear, Red, Green, Blue, Yellow, Gray;
};

// Alpha multiplies too: two colours at 0.5 give 0.25.
inline Color operator*(Color a, Color b) { return {a.r * b.r, a.g * b.g, a.b * b.b, a.a * b.a}; }

struct Rect {
  float x = 0, y = 0, width = 0, height = 0;  // x and y are the lower left corner

  bool operator==(const Rect&) const = default;
  Vec2 Min() const { return {x, y}; }
  Vec2 Max() const { return {x + width, y + height}; }
  Vec2 Size() const { return {width, height}; }
  Vec2 Center() const { return {x + width / 2, y + height / 2}; }
  // All four edges belong to the rectangle, so a point on a border shared by two neighbours is in
  // both.
  bool Contains(Vec2 p) const { return p.x >= x && p.x <= x + width && p.y >= y && p.y <= y + height; }
  bool Overlaps(const Rect& o) const {
    // Touching is enough: rectangles spanning 0 to 1 and 1 to 2 overlap, though their intersection
    // has no width.
    return x <= o.x + o.width && o.x <= x + width && y <= o.y + o.height && o.y <= y + height;
  }
  Rect Union(const Rect& o) const;
  Rect Intersection(const Rect& o) const {  // of size 0 where they are apart
    Vec2 min{std::max(x, o.x), std::max(y, o.y)};
    Vec2 max{std::min(x + width, o.x + o.width), std::min(y + height, o.y + o.height)};
    // Each side is limited on its own. Unit squares at x 0 and x 5 on the same height give width 0
    // but height 1, so test both sides for emptiness.
    return {min.x, min.y, std::max(max.x - min.x, 0.0f), std::max(max.y - min.y, 0.0f)};
  }
  // The size must not be negative, as Contains and Overlaps expect the corner to be the lower left
  // one.
  static Rect Around(Vec2 center, Vec2 size) { return {center.x - size.x / 2, center.y - size.y / 2, size.x, size.y}; }
};

template <class T>
T Lerp(T a, T b, float t) {
  // t is clamped, so the result stays between the ends: Lerp(10, 20, 1.5) with floats gives 20,
  // not 25.
  return a + (b - a) * std::clamp(t, 0.0f, 1.0f);
}
// Color has no addition or subtraction for the general template to use, so its components are
// blended one by one, alpha included.
template <>
inline Color Lerp(Color a, Color b, float t) {
  t = std::clamp(t, 0.0f, 1.0f);
  return {a.r + (b.r - a.r) * t, a.g + (b.g - a.g) * t, a.b + (b.b - a.b) * t, a.a + (b.a - a.a) * t};
}

inline float Clamp01(float v) { return std::clamp(v, 0.0f, 1.0f); }
float Repeat(float value, float length);
float DeltaAngle(float from, float to);
// Critically damped spring towards a target; velocity is kept by the caller between frames.
float SmoothDamp(float from, float to, float& velocity, float smoothTime, float deltaTime);
// Each axis is smoothed on its own with its own part of the velocity, so one may reach its target
// before the other.
Vec2 SmoothDamp(Vec2 from, Vec2 to, Vec2& velocity, float smoothTime, float deltaTime);

}  // namespace lumo
