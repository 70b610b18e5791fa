#pragma once

#include "educational/letters/tracing/shape.h"

namespace lumo::Educational::Letters::Tracing {

// Moves its object's size to `targetScale`; with `loop` there and back, again and again.
class TransformScale : public Component {
  FIELDS(Component, runOnStart, speed, targetScale, loop)
  bool runOnStart = false, loop = true;
  float speed = 4, targetScale = 1;

  void Run() { isRunning = true; }
  void Stop();
  void OnWake() override;
  void OnUpdate() override;

 private:
  bool isRunning = false, _returns = false;
  float initalScale = 1;
};

// The hand that shows a stroke from point to point; on a dot it pulses.
class PathObjectMove : public Component {
  FIELDS(Component, image, transformScale, allowLook, speed, lookSpeed, minReachOffset, loop, reverse)
  Ref<SpriteRenderer> image;
  Ref<TransformScale> transformScale;
  bool allowLook = false;  // turns towards where it goes
  float speed = 3, lookSpeed = 5, minReachOffset = 0.1f;
  bool loop = true, reverse = false;
  Event<> onReachNewPointEvent;

  void MoveToStart(const Ref<TracingPath>& path);
  void Stop();
  void Reverse();
  void OnUpdate() override;

 private:
  void NextPoint();
  Ref<TracingPath> _path;
  int current = 0;  // the point that it goes to; it rests while there is no such point
};

}  // namespace lumo::Educational::Letters::Tracing
