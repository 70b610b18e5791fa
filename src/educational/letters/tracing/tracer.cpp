#include "educational/letters/tracing/tracer.h"

#include "educational/framework/sounds.h"
#include "framework/ui/audio/speech.h"
#include "framework/ui/utils.h"

namespace lumo::Educational::Letters::Tracing {

REGISTER_TYPE(Timer)
REGISTER_TYPE(Tracer)

// Seconds until the hand shows the stroke.
static constexpr float kAtTheStart = 0.5f, kAfterAStep = 1, kAfterAReset = 2, kAfterATouch = 6;

void Tracer::OnWake() {
  if (hand) cursorDefaultSize = hand->transform->LocalScale();
}

Ref<Shape> Tracer::BringShape(const Ref<Transform>& parent) const {
  Ref<ShapesManager> catalogue = ShapesManager::GetCurrentShapesManager();
  Ref<Shape> shape = Shape::Create(*catalogue, ShapesManager::selectedShapeID, parent, true);
  if (animateNumbersOnStart) shape->LetNumbersFlyIn();
  return shape;
}

void Tracer::StartTrace(std::vector<Ref<Shape>> shapes) {
  Stop();
  _shapes = std::move(shapes);
  if (_shapes.empty()) return;
  Ref<ShapesManager> catalogue = ShapesManager::Named(ShapesManager::shapesManagerReference);
  _hasLimit = !catalogue || catalogue->enableTracingLimit;
  _drawsLines = DataManager::GetTracingModeValue() == ShapesManager::TracingMode::LINE;
  SetBrushColor(brushColor, brushGradient);
  shape = _shapes.front();
  StartAutoTracing(kAtTheStart);
  isRunning = true;
}

void Tracer::Stop() {
  StopRoutines();
  isRunning = false;
  shape = nullptr;
  ReleasePath();
  _finger.reset();
  DisableHandTracing();
  HideUserTouchHand();
  ResetTimer();
}

void Tracer::Pause() {
  Lift();
  DisableHandTracing();
  isRunning = false;
}

void Tracer::Resume() {
  isRunning = true;
  StartAutoTracing(kAfterAStep);
}

void Tracer::SetBrushColor(Color color, std::vector<Color> gradient) {
  brushColor = color;
  brushGradient = std::move(gradient);
  if (hand) hand->GetInChildren<SpriteRenderer>(true)->color = color;
  for (auto& each : _shapes) {
    if (!each) continue;  // it has left the easel, and the next isn't there yet
    for (auto& path : each->tracingPaths) {
      if (path->completed) continue;
      path->fill->color = color;
      if (_drawsLines) path->fill->gradient = brushGradient;
    }
  }
}

void Tracer::SetHandDefaultSize() {
  if (hand) hand->transform->SetLocalScale(cursorDefaultSize);
}

void Tracer::SetHandClickSize() {
  if (hand) hand->transform->SetLocalScale(cursorDefaultSize * (1 / 1.2f));
}

void Tracer::HideUserTouchHand() {
  if (hand) hand->SetActive(false);
}

void Tracer::OnUpdate() {
  if (timer) timer->isRunning = isRunning && HasStrokesLeft();
  if (isRunning && shape) HandleInput();
}

static Vec2 PlaceOf(const Touch& touch) { return Camera::Main()->ScreenToWorld(touch.position); }

void Tracer::HandleInput() {
  if (_grip.IsHeld() && IsIdle(_grip.Follow())) _grip.LetGo();
  if (_finger && !_grip.IsHeld()) Lift();
  for (auto& touch : Input::Touches()) {
    if (IsOver(touch) || IsIdle(touch) || (_grip.IsHeld() && !GivesWayTo(touch))) continue;
    ResetPath();
    _finger.reset();
    _grip.Take(touch.fingerId);
  }
  if (!_grip.IsHeld()) return;
  // A quick finger has been everywhere between two frames.
  constexpr float kStep = 0.25f;
  const Vec2 to = PlaceOf(_grip.Last()), from = _finger.value_or(to);
  _finger = to;
  const float steps = std::floor(Distance(from, to) / kStep) + 1;
  for (float step = 1; step <= steps && HasStrokesLeft(); ++step) Touch(Lerp(from, to, step / steps));
  DrawHand(to);
}

// A thumb that only holds the tablet: held here, it would count as a busy child, who isn't helped.
bool Tracer::IsIdle(const lumo::Touch& touch) const {
  return !selectedTracingPath && IsAtRest(touch) && !StrokeFrom(PlaceOf(touch));
}

// Who traces goes on, also past the start, with another finger beside it. What is still at a start may be a thumb or a
// palm that just lies there: it gives way to a finger that moves twice as far at one.
bool Tracer::GivesWayTo(const lumo::Touch& touch) const {
  auto claim = [this](const lumo::Touch& finger, float weight) {
    const bool isAtAStart = StrokeFrom(PlaceOf(finger)) != nullptr;
    return std::pair(isAtAStart, weight * finger.delta.Length());
  };
  const auto last = claim(_grip.Last(), 2);
  const bool isOnItsWay = _grip.Last().hasMoved && !IsAtRest(_grip.Last());
  const bool traces = selectedTracingPath && (isOnItsWay || !last.first);
  return !traces && claim(touch, 1) > last;
}

void Tracer::DrawHand(Vec2 finger) {
  const bool isOnTheShape = HasStrokesLeft() && shape->Covers(shape->content->ToLocal(finger));
  if (isOnTheShape) DisableHandTracing();
  if (!hand) return;
  hand->transform->SetPosition(finger);
  hand->SetActive(isOnTheShape);
}

void Tracer::Touch(Vec2 finger) {
  if (!selectedTracingPath) OnPointHitCollider(finger);
  if (!selectedTracingPath) return;
  const Vec2 place = shape->content->ToLocal(finger);
  if (!shape->Covers(place)) {
    const bool isInside = shape->Surrounds(place);
    if (isInside && resetsInsideFigures) return ResetPath();
    if (!isInside && _hasLimit) {
      ResetPath();
      return onLeftTheShape();
    }
  }
  TracePath(place);
}

void Tracer::OnPointHitCollider(Vec2 finger) {
  selectedTracingPath = StrokeFrom(finger);
  if (!selectedTracingPath) return;
  shape = selectedTracingPath->GetInParents<Shape>();
  DisableHandTracing();
}

Ref<TracingPath> Tracer::StrokeFrom(Vec2 finger) const {
  for (auto& each : _shapes) {
    if (each != shape && each->enablePriorityOrder) continue;
    for (auto& path : each->tracingPaths)
      if (each->IsCurrentPath(path) && path->StartsAt(each->content->ToLocal(finger))) return path;
  }
  return nullptr;
}

void Tracer::TracePath(Vec2 place) {
  TracingPath& path = *selectedTracingPath;
  path.TakePoints(place);
  if (_drawsLines) {
    path.DrawLine(place);
    return CheckPathComplete(path.EndsAt(place));
  }
  const float fillAmount = FillAt(place);
  path.SetFillAmount(fillAmount);
  CheckPathComplete(fillAmount >= path.completeOffset * path.FullAmount());
}

void Tracer::CheckPathComplete(bool isAtItsEnd) {
  if (isAtItsEnd && selectedTracingPath->HasAllPoints()) OnPathComplete();
}

float Tracer::FillAt(Vec2 place) {
  using enum TracingPath::FillMethod;
  switch (selectedTracingPath->fillMethod) {
    case Radial: return RadialFill(place);
    case Linear: return LinearFill(place);
    case Along: return selectedTracingPath->LengthNear(place) / selectedTracingPath->curve.Length();
    case Point: break;
  }
  return 1;
}

// The share of a full turn that the finger has swept around the centroid, from the stroke's start on.
float Tracer::RadialFill(Vec2 place) {
  const Curve& curve = selectedTracingPath->curve;
  const Vec2 origin = curve.GetFirstPoint() - curve.Centroid(), direction = place - curve.Centroid();
  const float clockWiseSign = curve.IsClockwise() ? 1 : -1;
  const float angle =
      Repeat(std::atan2(-clockWiseSign * Cross(origin, direction), Dot(origin, direction)) * kRadToDeg, 360);
  if (!quarterRestriction) return angle / 360;
  if (angle > targetQuarter) return 0;
  if (angle >= targetQuarter / 2)
    targetQuarter = std::min(targetQuarter + 90, 360.0f);
  else if (angle < 45)
    targetQuarter = 90;
  return angle / 360;
}

float Tracer::LinearFill(Vec2 place) const {
  const Vec2 a = selectedTracingPath->curve.GetFirstPoint(), b = selectedTracingPath->curve.GetLastPoint();
  const Vec2 inTheBox{std::clamp(place.x, std::min(a.x, b.x), std::max(a.x, b.x)),
                      std::clamp(place.y, std::min(a.y, b.y), std::max(a.y, b.y))};
  return Distance(a, inTheBox) / Distance(a, b);
}

void Tracer::Lift() {
  _finger.reset();
  HideUserTouchHand();
  const bool isLost = selectedTracingPath && selectedTracingPath->IsHalfDone();
  ResetPath();
  StartAutoTracing(kAfterATouch);
  if (isLost) onStrokeLost();
}

void Tracer::ResetPath() {
  if (selectedTracingPath) selectedTracingPath->Reset();
  ReleasePath();
}

void Tracer::ReleasePath() {
  selectedTracingPath = nullptr;
  targetQuarter = 90;
}

void Tracer::OnPathComplete() {
  selectedTracingPath->AutoFill();
  const Curve& curve = selectedTracingPath->curve;
  startParticle->SetPosition(shape->content->ToWorld(BoundsOf(curve.UpTo(curve.Length())).Center()));
  startParticle->Play();
  Sounds::Play(Random::Element(_arrayCorrectPathSounds));
  ReleasePath();
  shape->ShowPathNumbers(true);
  Speech::ForgetMistakes();
  onStrokeDone();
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
  DisableHandTracing();
  for (auto& each : _shapes) each->Celebrate();
  onComplete();
}

void Tracer::UnlockNextShape() {
  if (FindFirst<UserTraceInput>()) return;
  Ref<ShapesManager> catalogue = ShapesManager::GetCurrentShapesManager();
  const int next = ShapesManager::selectedShapeID + 1;
  if (catalogue && next < catalogue->Count()) DataManager::SaveShapeLockedStatus(next, false, *catalogue);
}

void Tracer::StartAutoTracing(float traceDelay) {
  shape->ShowPathNumbers(true);
  DisableHandTracing();
  StartRoutine(EnableHandTracing(traceDelay));
}

Routine Tracer::EnableHandTracing(float traceDelay) {
  const int demonstration = _demonstration;
  co_await Seconds(traceDelay);
  if (demonstration == _demonstration && HasStrokesLeft()) handPOM->MoveToStart(shape->CurrentPath());
}

void Tracer::ReInitTracingPathCurve() {
  if (Ref<TracingPath> stroke = handPOM->Stroke()) handPOM->MoveToStart(stroke);
}

void Tracer::DisableHandTracing() {
  ++_demonstration;
  handPOM->Stop();
}

void Tracer::HelpUser() {
  if (!HasStrokesLeft()) return;
  Ref<TracingPath> path = shape->CurrentPath();
  ResetPath();
  path->fill->gradient.clear();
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
  ReleasePath();
  for (auto& each : _shapes) {
    each->completed = false;
    for (auto& path : each->tracingPaths) path->Reset();
    each->ShowPathNumbers(false);
  }
  SetBrushColor(brushColor, brushGradient);
  shape = _shapes.front();
  StartAutoTracing(kAfterAReset);
  ResetTimer();
}

void Tracer::ResetTimer() {
  if (timer && !FindFirst<UserTraceInput>()) timer->timeCounter = 0;
}

void Tracer::HideTimerPanel() {
  if (!FindFirst<UserTraceInput>()) return;
  if (Ref<Timer> stopped = std::exchange(timer, nullptr)) stopped->isRunning = false;
  if (timerPanel) timerPanel->SetActive(false);
}

void Timer::OnUpdate() {
  if (isRunning) timeCounter += Time::Delta();
  if (uiText) uiText->text = std::to_string(static_cast<int>(timeCounter));
}

}  // namespace lumo::Educational::Letters::Tracing
