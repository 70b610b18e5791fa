#include "educational/letters/tracing/strokes.h"

#include <sstream>

namespace lumo::Educational::Letters::Tracing {

Curve::Curve(std::vector<Vec2> points) {
  for (Vec2 point : points) {
    if (!_points.empty() && Distance(point, _points.back()) < 0.05f) continue;
    _lengths.push_back(_points.empty() ? 0 : _lengths.back() + Distance(point, _points.back()));
    _points.push_back(point);
  }
  for (Vec2 point : _points) centroid += point / static_cast<float>(_points.size());
  _turns.push_back(0);
  for (size_t i = 1; i < _points.size(); ++i) {
    const Vec2 a = _points[i - 1] - centroid, b = _points[i] - centroid;
    _turns.push_back(_turns.back() + std::atan2(Cross(a, b), Dot(a, b)) * kRadToDeg);
  }
}

bool Curve::IsRound(float clearance) const {
  constexpr float kAcross = 0.85f;  // sine of the least angle between the line and a ray from the centroid
  for (size_t i = 1; i < _points.size(); ++i) {
    const float across = Cross((_points[i] - centroid).Normalized(), (_points[i] - _points[i - 1]).Normalized());
    if ((IsClockwise() ? -across : across) < kAcross) return false;
  }
  return Sweep() < 361 && DistanceTo(centroid) > clearance;
}

float Curve::LengthAtAngle(float degrees) const {
  for (size_t i = 1; i < _points.size(); ++i) {
    const float before = std::abs(_turns[i - 1]), after = std::abs(_turns[i]);
    if (degrees <= after) return Lerp(_lengths[i - 1], _lengths[i], (degrees - before) / (after - before));
  }
  return Length();
}

Vec2 Curve::At(float length) const {
  for (size_t i = 1; i < _points.size(); ++i)
    if (length <= _lengths[i])
      return Lerp(_points[i - 1], _points[i], (length - _lengths[i - 1]) / (_lengths[i] - _lengths[i - 1]));
  return _points.back();
}

std::vector<Vec3> Curve::UpTo(float length) const {
  std::vector<Vec3> part;
  for (size_t i = 0; i < _points.size() && _lengths[i] < length - 0.01f; ++i) part.push_back(_points[i]);
  part.push_back(At(length));
  return part;
}

float Curve::Nearest(Vec2 point, float from, float to) const {
  float nearest = from, least = Distance(point, At(from));
  for (size_t i = 1; i < _points.size(); ++i) {
    const float start = std::max(from, _lengths[i - 1]), end = std::min(to, _lengths[i]);
    if (start > end) continue;
    const Vec2 way = (_points[i] - _points[i - 1]).Normalized();
    const float length = std::clamp(_lengths[i - 1] + Dot(point - _points[i - 1], way), start, end);
    const float distance = Distance(point, _points[i - 1] + way * (length - _lengths[i - 1]));
    if (distance < least) least = distance, nearest = length;
  }
  return nearest;
}

bool Curve::Encloses(Vec2 point) const {
  bool inside = false;
  for (size_t i = 0; i < _points.size(); ++i) {
    const Vec2 a = _points[i], b = _points[(i + 1) % _points.size()];
    if ((a.y > point.y) != (b.y > point.y) && point.x < a.x + (b.x - a.x) * (point.y - a.y) / (b.y - a.y))
      inside = !inside;
  }
  return inside;
}

std::vector<Vec2> BezierInterpolate(const std::vector<Vec2>& points, float smoothness) {
  if (points.size() < 3) return points;
  constexpr int kSteps = 8;
  auto tangent = [&](size_t i) {
    return (points[std::min(i + 1, points.size() - 1)] - points[i > 0 ? i - 1 : 0]).Normalized();
  };
  std::vector<Vec2> line{points.front()};
  for (size_t i = 1; i < points.size(); ++i) {
    const Vec2 a = points[i - 1], d = points[i];
    const float reach = smoothness * Distance(a, d);
    const Vec2 b = a + tangent(i - 1) * reach, c = d - tangent(i) * reach;
    for (int step = 1; step <= kSteps; ++step) {
      const float t = static_cast<float>(step) / kSteps, u = 1 - t;
      line.push_back(a * (u * u * u) + b * (3 * u * u * t) + c * (3 * u * t * t) + d * (t * t * t));
    }
  }
  return line;
}

static void AddArc(std::vector<Vec2>& points, Vec2 centre, Vec2 radii, float from, float to) {
  const int steps = static_cast<int>(std::abs(to - from) / 7) + 1;
  for (int step = 0; step <= steps; ++step) {
    const float angle = Lerp(from, to, static_cast<float>(step) / static_cast<float>(steps)) * kDegToRad;
    points.push_back(centre + Vec2{std::cos(angle), std::sin(angle)} * radii);
  }
}

static Curve ReadStroke(const std::string& stroke) {
  std::vector<Vec2> points;
  std::istringstream words(stroke);
  for (std::string word; words >> word;) {
    std::ranges::replace(word, ',', ' ');
    std::istringstream numbers(word);
    std::vector<float> n;
    for (float number; numbers >> number;) n.push_back(number);
    if (n.size() == 2) {
      points.push_back({n[0], n[1]});
    } else if (n.size() == 6) {
      AddArc(points, {n[0], n[1]}, {n[2], n[3]}, n[4], n[5]);
    } else {
      throw DataError("the stroke \"" + stroke + "\" holds what is neither a point nor an arc");
    }
  }
  if (points.empty()) throw DataError("a stroke is empty");
  for (Vec2& point : points) point *= kCapitalHeight / 100;
  return Curve(points);
}

std::vector<Curve> ReadStrokes(const std::string& row) {
  std::vector<Curve> curves;
  std::istringstream strokes(row);
  for (std::string stroke; std::getline(strokes, stroke, '|');) curves.push_back(ReadStroke(stroke));
  return curves;
}

}  // namespace lumo::Educational::Letters::Tracing
