#include "educational/letters/tracing/tracer.h"

#include "educational/framework/sounds.h"
#include "framework/ui/cross_platform_input.h"
#include "framework/ui/utils.h"

namespace lumo::Educational::Letters::Tracing {

REGISTER_TYPE(PathObjectMove)
REGISTER_TYPE(Timer)
REGISTER_TYPE(Tracer)

// Seconds until the hand shows the stroke.
static constexpr float kAtTheStart = 0.5f, kAfterAStep = 1, kAfterAReset = 2, kAfterATouch = 6;

void Tracer::StartTrace(std::vector<Ref<Shape>> shapes) {
  Stop();
  _shapes = std::move(shapes);
  if (_shapes.empty()) return;
  Ref<ShapesManager> catalogue = ShapesManager::Named(ShapesManager::shapesManagerReference);
  _hasLimit = !catalogue || catalogue->enableTracingLimit;
  _drawsLines = DataManager::GetTracingModeValue() == ShapesManager::TracingMode::LINE;
  SetBrushColor(brushColor);
  shape = _shapes.front();
  StartAutoTracing(kAtTheStart);
  isRunning = true;
}

void Tracer::Stop() {
  StopRoutines();
  isRunning = false;
  shape = nullptr;
  selectedTracingPath = nullptr;
  _finger.reset();
  handPOM->Stop();
  hand->SetActive(false);
}

void Tracer::Pause() {
  Lift();
  handPOM->Stop();
  isRunning = false;
}

void Tracer::Resume() {
  isRunning = true;
  StartAutoTracing(kAfterAStep);
}

void Tracer::SetBrushColor(Color color) {
  brushColor = hand->GetInChildren<SpriteRenderer>(true)->color = color;
  for (auto& each : _shapes) {
    if (!each) continue;  // it has left the easel, and the next isn't there yet
    for (auto& path : each->tracingPaths)
      if (!path->completed) path->fill->color = color;
  }
}

void Tracer::OnUpdate() {
  if (!isRunning || !shape) return;
  if (CrossPlatformInput::InputClick && _finger) Lift();
  if (CrossPlatformInput::ActiveFingerID() < 0) {
    if (_finger) Lift();
    return;
  }
  // A quick finger has been everywhere between two frames.
  constexpr float kStep = 0.25f;
  const Vec2 to = CrossPlatformInput::InputWorldPosition, from = _finger.value_or(to);
  _finger = to;
  const float steps = std::floor(Distance(from, to) / kStep) + 1;
  for (float step = 1; step <= steps && HasStrokesLeft(); ++step)
    Touch(shape->content->ToLocal(Lerp(from, to, step / steps)));
  DrawHand(to);
}

void Tracer::DrawHand(Vec2 finger) {
  const bool isOnTheShape = HasStrokesLeft() && shape->Covers(shape->content->ToLocal(finger));
  if (isOnTheShape) handPOM->Stop();
  hand->transform->SetPosition(finger);
  hand->SetActive(isOnTheShape);
}

void Tracer::Touch(Vec2 place) {
  if (!selectedTracingPath) {
    if (!shape->CurrentPath()->StartsAt(place)) return;
    selectedTracingPath = shape->CurrentPath();
    handPOM->Stop();
  }
  if (!shape->Covers(place)) {
    if (shape->Surrounds(place)) return ResetPath();
    if (_hasLimit) {
      ResetPath();
      return onLeftTheShape();
    }
  }
  selectedTracingPath->Follow(place, _drawsLines);
  if (selectedTracingPath->completed) OnPathComplete();
}

void Tracer::Lift() {
  _finger.reset();
  hand->SetActive(false);
  ResetPath();
  StartAutoTracing(kAfterATouch);
}

void Tracer::ResetPath() {
  if (selectedTracingPath) selectedTracingPath->Reset();
  selectedTracingPath = nullptr;
}

void Tracer::OnPathComplete() {
  const Curve& curve = selectedTracingPath->curve;
  startParticle->SetPosition(shape->content->ToWorld(BoundsOf(curve.UpTo(curve.Length())).Center()));
  startParticle->Play();
  Sounds::Play(Utils::GetRandomElement(_arrayCorrectPathSounds));
  selectedTracingPath = nullptr;
  shape->ShowPathNumbers(true);
  if (!shape->CurrentPath()) OnShapeComplete();
}

void Tracer::OnShapeComplete() {
  shape->completed = true;
  auto next = std::ranges::find_if(_shapes, [](auto& each) { return !each->completed; });
  if (next != _shapes.end()) {
    shape = *next;
    StartAutoTracing(kAfterAStep);
    return onStepDone();
  }
  handPOM->Stop();
  for (auto& each : _shapes) each->Celebrate();
  onComplete();
}

void Tracer::UnlockNextShape() {
  Ref<ShapesManager> catalogue = ShapesManager::GetCurrentShapesManager();
  const int next = ShapesManager::selectedShapeID + 1;
  if (catalogue && next < catalogue->Count()) DataManager::SaveShapeLockedStatus(next, false, *catalogue);
}

void Tracer::StartAutoTracing(float traceDelay) {
  shape->ShowPathNumbers(true);
  handPOM->MoveToStart(shape->CurrentPath(), traceDelay);
}

void Tracer::HelpUser() {
  if (!HasStrokesLeft()) return;
  Ref<TracingPath> path = shape->CurrentPath();
  selectedTracingPath = nullptr;
  path->AutoFill();
  StartAutoTracing(kAfterAStep);
  if (HasStrokesLeft()) return onStepDone();
  StartRoutine(CompleteWhenFull(path));
}

Routine Tracer::CompleteWhenFull(Ref<TracingPath> path) {
  while (!path->IsFull()) co_await Seconds(0.05f);
  OnShapeComplete();
}

void Tracer::ResetShape() {
  if (!shape) return;
  StopRoutines();
  selectedTracingPath = nullptr;
  for (auto& each : _shapes) {
    each->completed = false;
    for (auto& path : each->tracingPaths) path->Reset();
    each->ShowPathNumbers(false);
  }
  SetBrushColor(brushColor);
  shape = _shapes.front();
  StartAutoTracing(kAfterAReset);
}

void PathObjectMove::MoveToStart(const Ref<TracingPath>& path, float delay) {
  Stop();
  _path = path;
  _seconds = -delay;
}

void PathObjectMove::Stop() {
  _path = nullptr;
  image->SetActive(false);
}

void PathObjectMove::OnUpdate() {
  if (!_path) return;
  _seconds += Time::Delta();
  if (_seconds < 0) return;
  const float rest = speed * 0.4f;  // at both ends, so that the way back isn't taken for the stroke
  const float length = _path->curve.Length();
  SetPosition(_path->transform->ToWorld(_path->curve.At(Repeat(_seconds * speed, length + 2 * rest) - rest)));
  transform->SetLocalScale(length > 0 ? 1 : 1 + 0.15f * std::sin(_seconds * 7));
  image->SetActive(true);
}

void Timer::OnUpdate() {
  if (isRunning) timeCounter += Time::Delta();
  uiText->text = std::to_string(static_cast<int>(timeCounter));
}

}  // namespace lumo::Educational::Letters::Tracing
