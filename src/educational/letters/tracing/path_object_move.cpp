#include "educational/letters/tracing/path_object_move.h"

namespace lumo::Educational::Letters::Tracing {

REGISTER_TYPE(TransformScale)
REGISTER_TYPE(PathObjectMove)

void TransformScale::OnWake() {
  initalScale = transform->LocalScale();
  isRunning = runOnStart;
}

void TransformScale::Stop() {
  isRunning = _returns = false;
  if (initalScale) transform->SetLocalScale(*initalScale);
}

void TransformScale::OnUpdate() {
  if (!isRunning) return;
  const float step = speed * Time::Delta();
  const Vec3 goal = _returns ? *initalScale : targetScale;
  bool isThere = true;
  auto moved = [&](bool changes, float now, float goalNow) {
    if (!changes) return now;
    isThere &= std::abs(goalNow - now) <= step;
    return std::clamp(goalNow, now - step, now + step);
  };
  const Vec3 now = transform->LocalScale();
  transform->SetLocalScale(
      Vec3{moved(scaleX, now.x, goal.x), moved(scaleY, now.y, goal.y), moved(scaleZ, now.z, goal.z)});
  if (!isThere) return;
  isRunning = loop;
  _returns = loop && !_returns;
}

void PathObjectMove::OnWake() {
  _ownPoints = BezierInterpolate(curve);
  if (moveOnStart) Move();
}

void PathObjectMove::MoveToStart(const Ref<TracingPath>& path) {
  Stop();
  _path = path;
  SetPosition(PlaceOf(0));
  if (transformScale && path->curve.Length() == 0) transformScale->Run();
  Move();
}

void PathObjectMove::Move() {
  current = 0;
  isRunning = true;
  Show(1);
}

void PathObjectMove::Show(float alpha) {
  if (!image) return;
  image->SetAlpha(alpha);
  image->SetActive(true);
}

void PathObjectMove::Stop() {
  _path = nullptr;
  current = 0;
  isRunning = false;
  if (transformScale) transformScale->Stop();
  if (image) image->SetActive(false);
}

void PathObjectMove::Reverse() {
  reverse = !reverse;
  if (!Points().empty()) NextPoint();
}

Vec2 PathObjectMove::PlaceOf(int point) const {
  const Ref<Transform> space = _path ? _path->transform : transform->Parent();
  const Vec2 place = Points()[static_cast<size_t>(point)];
  return space ? Vec2(space->ToWorld(place)) : place;
}

void PathObjectMove::OnUpdate() {
  if (!isRunning || current < 0 || current >= std::ssize(Points())) return;
  const Vec2 target = PlaceOf(current);
  const Vec2 from = Position(), way = (target - from).Normalized();
  const Vec2 to = from + way * std::min(speed * Time::Delta(), Distance(from, target));
  SetPosition(to);
  if (allowLook && from != target) {
    const float angle = transform->LocalAngles().z, wanted = std::atan2(-way.y, -way.x) * kRadToDeg + 90;
    transform->SetAngle(angle + DeltaAngle(angle, wanted) * Clamp01(lookSpeed * Time::Delta()));
  }
  if (Distance(to, target) > minReachOffset + followOffset.Length()) return;
  NextPoint();
  onReachNewPointEvent();
}

void PathObjectMove::NextPoint() {
  const int count = static_cast<int>(Points().size());
  isRunning = true;
  current += reverse ? -1 : 1;
  const bool startsOver = loop && (current < 0 || current >= count);
  if (startsOver) current = reverse ? count - 1 : 0;
  Show(startsOver && count > 1 ? 0.25f : 1);  // so that the way back isn't taken for the stroke
}

}  // namespace lumo::Educational::Letters::Tracing
