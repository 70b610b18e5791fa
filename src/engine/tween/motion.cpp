/*
 * Works out the value a tween shows at a position from 0 to 1 and writes it through the tween's
 * property. ReadStart has to run first: it fills start and end, lays a path into points and marks,
 * and may switch a rotation over to quaternions. PlanShake and PlanPunch lay out the points of a
 * swing before that. From then on Show asks ValueAt, which branches on the motion; paths and
 * swings find their piece through FindPlace.
 */
#include <algorithm>
#include <cmath>

#include "engine/core/random.h"
#include "engine/tween/tween_state.h"

namespace lumo {

// A drawn curve wins over the named ease. The position is stretched to the curve's last key, so
// with keys up to 2 a position of 0.5 reads the curve at 1.
float EasedPosition(const TweenState& tween, float position) {
  if (!tween.curve.keys.empty()) return tween.curve.At(position * tween.curve.Length());
  return Eased(tween.ease, position, tween.overshoot, tween.period);
}

namespace {

Rotation ToRotation(const Values& v) { return {v.x, v.y, v.z, v.w}; }
Values FromRotation(const Rotation& r) { return {r.x, r.y, r.z, r.w}; }
Vec3 ToPoint(const Values& v) { return {v.x, v.y, v.z}; }

// A single angle goes the short way by itself, and half a turn always to the same side. With several, one pose has many
// angles: there the rotation as a whole takes the short way.
void ChooseShortWay(TweenState& tween) {
  Values way{DeltaAngle(tween.start.x, tween.to.x), DeltaAngle(tween.start.y, tween.to.y),
             DeltaAngle(tween.start.z, tween.to.z)};
  auto differs = [](float angle) { return std::abs(angle) > 0.01f ? 1 : 0; };
  if (differs(way.x) + differs(way.y) + differs(way.z) <= 1) {
    tween.end = tween.start + way;
    return;
  }
  // From here start and end hold quaternion parts, so the property must change with them to the
  // one that reads and writes rotations. `to` keeps its degrees, which ReadStart needs to choose
  // again.
  tween.motion = Motion::Turn;
  tween.property = tween.property == &kWorldAngles ? &kWorldRotation : &kLocalRotation;
  tween.start = FromRotation(Rotation::FromAngles(ToPoint(tween.start)));
  tween.end = FromRotation(Rotation::FromAngles(ToPoint(tween.to)));
}

Vec3 OnCurve(Vec3 before, Vec3 from, Vec3 to, Vec3 after, float t) {
  return 0.5f * (2 * from + (to - before) * t + (2 * before - 5 * from + 4 * to - after) * (t * t) +
                 (3 * from - before - 3 * to + after) * (t * t * t));
}

// Turns the given points into a fine line from the start value, with the share of the way at each of its points.
void LayPath(TweenState& tween) {
  // Corners are offsets from the start, with the start itself as the zero corner, so ValueAt can
  // add the points to wherever a pass begins.
  std::vector<Vec3> corners{{}};
  for (auto& point : tween.points) corners.push_back(ToPoint(tween.relative ? point : point - tween.start));

  int pieces = tween.curvedPath ? 16 : 1;
  size_t last = corners.size() - 1;
  std::vector<Vec3> line{{}};
  for (size_t i = 0; i < last; ++i) {
    Vec3 from = corners[i], to = corners[i + 1];
    // The ends have no neighbour beyond them, so one is mirrored: going from 0 to 3, the missing
    // point before is -3.
    Vec3 before = i > 0 ? corners[i - 1] : 2 * from - to, after = i + 2 <= last ? corners[i + 2] : 2 * to - from;
    for (int piece = 1; piece < pieces; ++piece)
      line.push_back(OnCurve(before, from, to, after, static_cast<float>(piece) / static_cast<float>(pieces)));
    line.push_back(to);
  }

  tween.points.clear();
  float way = 0;
  for (size_t i = 0; i < line.size(); ++i) {
    if (i > 0) way += (line[i] - line[i - 1]).Length();
    tween.points.push_back({line[i].x, line[i].y, line[i].z});
    tween.marks.push_back(way);
  }
  // Distances become shares from 0 to 1, so long and short pieces are passed at the same speed. A
  // path without length gets 1 throughout, instead of a division by zero.
  for (float& mark : tween.marks) mark = way > 0 ? mark / way : 1;
}

struct Place {
  size_t next;  // index of the point ahead
  float share;  // of the way to it
};
// Needs at least two marks. Leaving the first and last out of the search keeps a point on both
// sides, even for a mark below 0 or above 1; the share then leaves its range too, which lets a
// back ease overshoot. With marks 0, 0.25 and 1, a mark of 0.4 gives index 2 and share 0.2.
Place FindPlace(const TweenState& tween, float mark) {
  auto& marks = tween.marks;
  auto ahead = std::upper_bound(marks.begin() + 1, marks.end() - 1, mark);
  float width = ahead[0] - ahead[-1];
  return {static_cast<size_t>(ahead - marks.begin()), width > 0 ? (mark - ahead[-1]) / width : 1};
}

float ArcHeight(const TweenState& tween, float eased) {
  if (eased <= 0 || eased >= 1) return 0;
  // With 2 jumps, an eased position of 0.25 is the middle of the first arc, so the height is the
  // full jumpPower.
  float arc = eased * static_cast<float>(tween.jumps);
  arc -= std::floor(arc);
  return 4 * tween.jumpPower * arc * (1 - arc);
}

Values Swung(const TweenState& tween, float position) {
  if (position <= 0 || position >= 1) return tween.start;
  // Marks are shares of time here, and the ease works within a single swing, not over the whole
  // shake.
  Place place = FindPlace(tween, position);
  const Values &from = tween.points[place.next - 1], &to = tween.points[place.next];
  Values offset = from + (to - from) * EasedPosition(tween, place.share);
  if (tween.property != &kLocalRotation) return tween.start + offset;
  // Degrees can't be added to quaternion parts, so the offset becomes a rotation combined with the
  // start.
  return FromRotation(ToRotation(tween.start) * Rotation::FromAngles(ToPoint(offset)));
}

Values ValueAt(const TweenState& tween, float position, int passes) {
  if (tween.motion == Motion::Swing) return Swung(tween, position);

  float eased = EasedPosition(tween, position);
  if (tween.motion == Motion::Turn) {
    if (eased == 0 || eased == 1) return eased == 0 ? tween.start : tween.end;
    return FromRotation(Slerp(ToRotation(tween.start), ToRotation(tween.end), eased));
  }
  if (eased == 1 && passes == 0) return tween.end;

  Values way = tween.end - tween.start;
  // Incremental loops shift the start by the whole way: for 10 to 15, passes 2 begins at 20.
  Values from = tween.start + way * static_cast<float>(passes);
  if (tween.motion == Motion::Path) {
    Place place = FindPlace(tween, eased);
    const Values &behind = tween.points[place.next - 1], &ahead = tween.points[place.next];
    return from + behind + (ahead - behind) * place.share;
  }
  Values value = from + way * eased;
  if (tween.motion == Motion::Jump) value.y += ArcHeight(tween, eased);
  return value;
}

// Swings of a shake or a punch: the first ones are the shortest where it fades.
void SetSwingTimes(TweenState& tween, size_t count, bool fading) {
  float sum = 0;
  tween.marks = {0};
  // Three fading swings add up to 1, 3, 6 and give the marks 0, 1/6, 1/2 and 1. There is one mark
  // more than swings, matching the points.
  for (size_t i = 1; i <= count; ++i) tween.marks.push_back(sum += fading ? static_cast<float>(i) : 1.0f);
  for (float& mark : tween.marks) mark /= sum;
}

// At least out and back, however few were asked.
size_t SwingCount(int vibrato, float duration) {
  return static_cast<size_t>(std::max(2.0f, static_cast<float>(vibrato) * duration));
}

}  // namespace

void ReadStart(TweenState& tween) {
  tween.valuesRead = true;
  if (tween.motion == Motion::Turn) {  // read before: choose anew
    tween.motion = Motion::Line;
    tween.property = tween.property == &kWorldRotation ? &kWorldAngles : &kLocalAngles;
  }
  tween.start = tween.hasFrom ? tween.from : tween.property->read(tween);
  if (tween.motion == Motion::Swing) {
    tween.end = tween.start;
    return;
  }
  // LayPath replaces the points with offsets, so it must not run on them again; filled marks tell
  // that it has run.
  if (tween.motion == Motion::Path && tween.marks.empty()) LayPath(tween);
  // Comes before the short way because GoOnFromHere sets relative, and a repeated pass must cover
  // the same difference.
  if (tween.relative) {
    tween.end = tween.start + tween.to;
  } else if (tween.shortWay) {
    ChooseShortWay(tween);
  } else {
    tween.end = tween.to;
  }
}

void Show(const TweenState& tween, float position, int passes) {
  tween.property->write(tween, ValueAt(tween, position, passes));
}

void GoOnFromHere(TweenState& tween) {
  // The next ReadStart takes the value found then as the start and covers the same difference: a
  // step from 0 to 5 goes on from 5 to 10.
  tween.valuesRead = false;
  // The difference of two quaternions is no angle, so a turn keeps its `to` in degrees.
  if (tween.motion == Motion::Turn) return;
  tween.to = tween.end - tween.start;
  tween.relative = true;
  tween.hasFrom = false;
}

// In the picture's plane: the depth decides what is in front, so it stays. Rotations swing about the view's axis.
void PlanShake(TweenState& tween, const ShakeOptions& options) {
  size_t count = SwingCount(options.vibrato, options.duration);
  bool turns = tween.property == &kLocalRotation;
  float strength = options.strength, direction = Random::Range(0.0f, 360.0f);
  tween.points = {{}};
  for (size_t i = 1; i < count; ++i) {
    float stray = Random::Range(-options.randomness, options.randomness);
    if (i > 1) direction += 180 + stray;
    Vec2 swing = Rotated({strength, 0}, direction);
    float turn = std::cos(stray * kDegToRad) * (i % 2 == 1 ? strength : -strength);
    tween.points.push_back(turns ? Values{0, 0, turn} : Values{swing.x, swing.y});
    if (options.fadeOut) strength -= options.strength / static_cast<float>(count);
  }
  tween.points.push_back({});
  SetSwingTimes(tween, count, options.fadeOut);
}

void PlanPunch(TweenState& tween, Vec3 by, const PunchOptions& options) {
  size_t count = SwingCount(options.vibrato, options.duration);
  tween.points = {{}};
  for (size_t i = 1; i < count; ++i) {
    // For 4 swings `left` is 1, 0.75, 0.5, and the second goes the opposite way. Elasticity 0
    // stops the return swings at the start value.
    float left = 1 - static_cast<float>(i - 1) / static_cast<float>(count);
    Vec3 to = by * (i % 2 == 1 ? left : -left * options.elasticity);
    tween.points.push_back({to.x, to.y, to.z});
  }
  tween.points.push_back({});
  SetSwingTimes(tween, count, true);
}

}  // namespace lumo
