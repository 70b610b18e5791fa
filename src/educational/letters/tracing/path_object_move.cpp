#include "educational/letters/tracing/path_object_move.h"

namespace lumo::Educational::Letters::Tracing {

REGISTER_TYPE(TransformScale)
REGISTER_TYPE(PathObjectMove)

void TransformScale::OnWake() {
  initalScale = transform->LocalScale().x;
  isRunning = runOnStart;
}

void TransformScale::Stop() {
  if (std::exchange(isRunning, false) || _returns) transform->SetLocalScale(initalScale);
  _returns = false;
}

void TransformScale::OnUpdate() {
  if (!isRunning) return;
  const float goal = _returns ? initalScale : targetScale, now = transform->LocalScale().x,
              step = speed * Time::Delta();
  transform->SetLocalScale(std::clamp(goal, now - step, now + step));
  if (std::abs(goal - now) > step) return;
  _returns = !_returns;
  isRunning = loop;
}

void PathObjectMove::MoveToStart(const Ref<TracingPath>& path) {
  Stop();
  _path = path;
  SetPosition(path->transform->ToWorld(path->curve.GetFirstPoint()));
  if (path->curve.Length() == 0) transformScale->Run();
  image->SetAlpha(1);
  image->SetActive(true);
}

void PathObjectMove::Stop() {
  _path = nullptr;
  current = 0;
  transformScale->Stop();
  image->SetActive(false);
}

void PathObjectMove::Reverse() {
  reverse = !reverse;
  if (_path) NextPoint();
}

void PathObjectMove::OnUpdate() {
  if (!_path || current < 0 || current >= std::ssize(_path->curve.Points())) return;
  const Vec2 target = _path->transform->ToWorld(_path->curve.Points()[static_cast<size_t>(current)]);
  const Vec2 from = Position(), way = (target - from).Normalized();
  const Vec2 to = from + way * std::min(speed * Time::Delta(), Distance(from, target));
  SetPosition(to);
  if (allowLook && from != target) {
    const float angle = transform->LocalAngles().z, wanted = std::atan2(-way.y, -way.x) * kRadToDeg + 90;
    transform->SetAngle(angle + DeltaAngle(angle, wanted) * Clamp01(lookSpeed * Time::Delta()));
  }
  if (Distance(to, target) > minReachOffset) return;
  NextPoint();
  onReachNewPointEvent();
}

void PathObjectMove::NextPoint() {
  const int count = static_cast<int>(_path->curve.Points().size());
  current += reverse ? -1 : 1;
  const bool startsOver = loop && (current < 0 || current >= count);
  if (startsOver) current = reverse ? count - 1 : 0;
  image->SetAlpha(startsOver && count > 1 ? 0.25f : 1);  // so that the way back isn't taken for the stroke
}

}  // namespace lumo::Educational::Letters::Tracing
