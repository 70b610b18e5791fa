#pragma once

#include "educational/letters/tracing/path_object_move.h"
#include "engine/input/grip.h"
#include "framework/ui/item_particle_system.h"

namespace lumo::Educational::Letters::Tracing {

// Counts the seconds that a shape takes.
class Timer : public Component {
  FIELDS(Component, uiText)
  Ref<Label> uiText;  // may be missing
  float timeCounter = 0;
  bool isRunning = false;
  void OnUpdate() override;
};

// The rules of tracing, for whoever brings the shapes: stroke after stroke, each from its number to its end without
// lifting the finger or leaving the shape.
class Tracer : public Component {
  FIELDS(Component, brushColor, handPOM, hand, startParticle, _arrayCorrectPathSounds, quarterRestriction)
  Color brushColor;
  Ref<PathObjectMove> handPOM;
  Ref<SceneObject> hand;  // a sparkling crayon under the finger
  Ref<ItemParticleSystem> startParticle;
  std::vector<std::string> _arrayCorrectPathSounds{"fx_cartoonsuccess1", "fx_successhigh5"};
  bool quarterRestriction = true;  // a radial fill grows a quarter at a time

  bool isRunning = false;
  bool resetsInsideFigures = false;  // else the inside of a figure counts as part of it
  Ref<Shape> shape;                  // whose turn it is
  Event<> onLeftTheShape;
  Event<> onStrokeDone;  // by the finger
  Event<> onStrokeLost;  // the finger was lifted too early, but not right away
  Event<> onStepDone;    // a letter of a text, or a stroke given as help, with more to come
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
  void HandleInput();
  bool IsIdle(const lumo::Touch& touch) const;
  bool GivesWayTo(const lumo::Touch& touch) const;
  void Touch(Vec2 finger);
  void OnPointHitCollider(Vec2 finger);            // selects the stroke that begins there, if any
  Ref<TracingPath> StrokeFrom(Vec2 finger) const;  // whose turn it is
  void TracePath(Vec2 place);
  void CheckPathComplete(bool isAtItsEnd);
  float FillAt(Vec2 place);
  float RadialFill(Vec2 place);
  float LinearFill(Vec2 place) const;
  void DrawHand(Vec2 finger);
  void Lift();
  void ResetPath();
  void ReleasePath();
  void OnPathComplete();
  void OnShapeComplete();
  Routine CompleteWhenFull(Ref<TracingPath> path);
  void StartAutoTracing(float traceDelay);
  Routine EnableHandTracing(float traceDelay);
  void DisableHandTracing();

  std::vector<Ref<Shape>> _shapes;
  Ref<TracingPath> selectedTracingPath;
  float targetQuarter = 90;     // the angle that a radial fill may reach now
  int _demonstration = 0;       // counts them, so that one which was called off doesn't start
  Grip _grip{this};             // the finger that traces
  std::optional<Vec2> _finger;  // in the world, a frame ago
  bool _drawsLines = false, _hasLimit = true;
};

}  // namespace lumo::Educational::Letters::Tracing
