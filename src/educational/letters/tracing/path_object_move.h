#pragma once

#include "educational/letters/tracing/shape.h"

namespace lumo::Educational::Letters::Tracing {

// Moves its object's size to `targetScale`; with `loop` there and back, again and again.
class TransformScale : public Component {
  FIELDS(Component, runOnStart, speed, scaleX, scaleY, scaleZ, targetScale, loop)
  bool runOnStart = false, loop = true;
  float speed = 4;
  bool scaleX = true, scaleY = true, scaleZ = true;  // which change
  Vec3 targetScale{1, 1, 1};

  void Run() { isRunning = true; }
  void Stop();
  void OnWake() override;
  void OnUpdate() override;

 private:
  bool isRunning = false, _returns = false;
  std::optional<Vec3> initalScale;
};

// The hand that shows a stroke from point to point; on a dot it pulses.
class PathObjectMove : public Component {
  FIELDS(Component, curve, image, transformScale, moveOnStart, allowLook, speed, lookSpeed, minReachOffset,
         followOffset, loop, reverse, onReachNewPointEvent)
  METHODS(Component, Reverse, Reset)
  std::vector<Vec2> curve;  // its own way, in its parent, while it shows no stroke
  Ref<SpriteRenderer> image;
  Ref<TransformScale> transformScale;
  bool moveOnStart = false;
  bool allowLook = false;  // turns towards where it goes
  float speed = 3, lookSpeed = 5, minReachOffset = 0.1f;
  Vec2 followOffset;  // it is content so much farther from a point
  bool loop = true, reverse = false;
  Event<> onReachNewPointEvent;

  void MoveToStart(const Ref<TracingPath>& path);
  void Move();                         // from where it is
  void Stop();                         // and hides
  void Reset() { isRunning = false; }  // stays where it is
  void Reverse();
  Ref<TracingPath> Stroke() const { return _path; }
  void OnWake() override;
  void OnUpdate() override;

 private:
  const std::vector<Vec2>& Points() const { return _path ? _path->curve.Points() : _ownPoints; }
  Vec2 PlaceOf(int point) const;
  void NextPoint();
  void Show(float alpha);
  Ref<TracingPath> _path;
  std::vector<Vec2> _ownPoints;
  bool isRunning = false;
  int current = 0;  // the point that it goes to; it rests while there is no such point
};

}  // namespace lumo::Educational::Letters::Tracing
