#pragma once

#include "educational/letters/tracing/shape.h"
#include "framework/ui/item_particle_system.h"

namespace lumo::Educational::Letters::Tracing {

// The hand that shows a stroke, again and again; on a dot it pulses.
class PathObjectMove : public Component {
  FIELDS(Component, image, speed)
  Ref<SceneObject> image;
  float speed = 3;

  void MoveToStart(const Ref<TracingPath>& path, float delay);
  void Stop();
  void OnUpdate() override;

 private:
  Ref<TracingPath> _path;
  float _seconds = 0;  // below 0 it still waits
};

// Counts the seconds that a shape takes.
class Timer : public Component {
  FIELDS(Component, uiText)
  Ref<Label> uiText;
  float timeCounter = 0;
  bool isRunning = false;
  void OnUpdate() override;
};

// The rules of tracing, for whoever brings the shapes: stroke after stroke, each from its number to its end without
// lifting the finger or leaving the shape.
class Tracer : public Component {
  FIELDS(Component, brushColor, handPOM, hand, startParticle, _arrayCorrectPathSounds)
  Color brushColor;
  Ref<PathObjectMove> handPOM;
  Ref<SceneObject> hand;  // a sparkling crayon under the finger
  Ref<ItemParticleSystem> startParticle;
  std::vector<std::string> _arrayCorrectPathSounds{"fx_cartoonsuccess1", "fx_successhigh5"};

  bool isRunning = false;
  Ref<Shape> shape;  // whose turn it is
  Event<> onLeftTheShape;
  Event<> onStepDone;  // a letter of a text, or a stroke given as help, with more to come
  Event<> onComplete;

  void StartTrace(std::vector<Ref<Shape>> shapes);
  void Stop();
  void Pause();
  void Resume();
  void SetBrushColor(Color color);  // of the strokes still to come
  void HelpUser();
  void ResetShape();
  bool HasStrokesLeft() const { return shape && shape->CurrentPath(); }
  static void UnlockNextShape();
  void OnUpdate() override;

 private:
  void Touch(Vec2 place);
  void DrawHand(Vec2 finger);
  void Lift();
  void ResetPath();
  void OnPathComplete();
  void OnShapeComplete();
  Routine CompleteWhenFull(Ref<TracingPath> path);
  void StartAutoTracing(float traceDelay);

  std::vector<Ref<Shape>> _shapes;
  Ref<TracingPath> selectedTracingPath;
  std::optional<Vec2> _finger;  // in the world, a frame ago
  bool _drawsLines = false, _hasLimit = true;
};

}  // namespace lumo::Educational::Letters::Tracing
