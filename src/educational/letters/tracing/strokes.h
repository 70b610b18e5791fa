#pragma once

#include "engine/engine.h"

namespace lumo::Educational::Letters::Tracing {

// The middle line of one stroke, in the direction of writing. A dot has one point.
class Curve {
 public:
  explicit Curve(std::vector<Vec2> points);

  const std::vector<Vec2>& Points() const { return _points; }
  Vec2 GetFirstPoint() const { return _points.front(); }
  Vec2 GetLastPoint() const { return _points.back(); }
  float Length() const { return _lengths.back(); }
  Vec2 At(float length) const;
  std::vector<Vec3> UpTo(float length) const;
  // How far along it comes nearest to `point`, looking only between two lengths.
  float Nearest(Vec2 point, float from, float to) const;
  float DistanceTo(Vec2 point) const { return Distance(point, At(Nearest(point, 0, Length()))); }
  bool Encloses(Vec2 point) const;
  Vec2 Centroid() const { return centroid; }
  // Whether it goes round its centroid at most once, so evenly, and so far from it, that an angle tells how far a
  // finger has come.
  bool IsRound(float clearance) const;
  bool IsClockwise() const { return _turns.back() < 0; }
  float Sweep() const { return std::abs(_turns.back()); }  // degrees around the centroid
  float LengthAtAngle(float degrees) const;                // of a round one, from its first point

 private:
  std::vector<Vec2> _points;
  std::vector<float> _lengths, _turns;  // from the start to each point; the turns in degrees, counter-clockwise
  Vec2 centroid;
};

constexpr float kCapitalHeight = 8;

// Reads a row of the stroke table; the template "TracingCatalogues" explains the notation. The base line is y = 0.
std::vector<Curve> ReadStrokes(const std::string& row);

// A smooth line through all of them.
std::vector<Vec2> BezierInterpolate(const std::vector<Vec2>& points, float smoothness = 0.3f);

}  // namespace lumo::Educational::Letters::Tracing
