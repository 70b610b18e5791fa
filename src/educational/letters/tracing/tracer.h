#pragma once

#include "educational/letters/tracing/path_object_move.h"
#include "engine/input/grip.h"
#include "framework/ui/item_particle_system.h"

namespace lumo::Educational::Letters::Tracing {

// Counts the seconds that a shape takes.
class Timer : public Component {
  FIELDS(Component, uiText, runOnStart)
  Ref<Label> uiText;  // may be missing
  bool runOnStart = false;
  float timeCounter = 0;
  bool isRunning = false;
  void OnWake() override { isRunning = runOnStart; }
  void OnUpdate() override;
};

// The rules of tracing, for whoever brings the shapes: stroke after stroke, each from its number to its end without
// lifting the finger or leaving the shape.
class Tracer : public Component {
  FIELDS(Component, brushColor, brushGradient, handPOM, hand, startParticle, timer, timerPanel, _arrayCorrectPathSounds,
         quarterRestriction, animateNumbersOnStart)
  METHODS(Component, EnableGameManager, DisableGameManager, SetHandDefaultSize, SetHandClickSize, ReleasePath,
          ReInitTracingPathCurve, HideTimerPanel)
  Color brushColor;
  std::vector<Color> brushGradient;  // a drawn line runs from the colour through these, if any
  Ref<PathObjectMove> handPOM;
  Ref<SceneObject> hand;  // a sparkling crayon under the finger; may be missing
  Ref<ItemParticleSystem> startParticle;
  Ref<Timer> timer;  // of the shape; may be missing, like its panel
  Ref<SceneObject> timerPanel;
  std::vector<std::string> _arrayCorrectPathSounds{"fx_cartoonsuccess1", "fx_successhigh5"};
  bool quarterRestriction = true;     // a radial fill grows a quarter at a time
  bool animateNumbersOnStart = true;  // else they stand at their strokes at once

  bool isRunning = false;
  bool resetsInsideFigures = false;  // else the inside of a figure counts as part of it
  Ref<Shape> shape;                  // whose turn it is
  Event<> onLeftTheShape;
  Event<> onStrokeDone;  // by the finger
  Event<> onStrokeLost;  // the finger was lifted too early, but not right away
  Event<> onStepDone;    // a letter of a text, or a stroke given as help, with more to come
  Event<> onComplete;

  Ref<Shape> BringShape(const Ref<Transform>& parent) const;  // the chosen one of the current catalogue
  void StartTrace(std::vector<Ref<Shape>> shapes);
  void Stop();
  void Pause();
  void Resume();
  void EnableGameManager() { isRunning = true; }
  void DisableGameManager() { isRunning = false; }                    // touches do nothing
  void SetBrushColor(Color color, std::vector<Color> gradient = {});  // of the strokes still to come
  void SetHandDefaultSize();
  void SetHandClickSize();
  void ReleasePath();             // what is painted of it stays
  void ReInitTracingPathCurve();  // shows the stroke anew, wherever the shape is now
  void HideTimerPanel();          // from who typed a text
  void HelpUser();
  void ResetShape();
  float TracedSeconds() const { return timer ? timer->timeCounter : 0; }
  bool HasStrokesLeft() const { return shape && shape->CurrentPath(); }
  static void UnlockNextShape();
  void OnWake() override;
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
  void HideUserTouchHand();
  void ResetPath();
  void ResetTimer();
  void OnPathComplete();
  void OnShapeComplete();
  Routine CompleteWhenFull(Ref<TracingPath> path);
  void StartAutoTracing(float traceDelay);
  Routine EnableHandTracing(float traceDelay);
  void DisableHandTracing();

  Vec3 cursorDefaultSize{1, 1, 1};
  std::vector<Ref<Shape>> _shapes;
  Ref<TracingPath> selectedTracingPath;
  float targetQuarter = 90;     // the angle that a radial fill may reach now
  int _demonstration = 0;       // counts them, so that one which was called off doesn't start
  Grip _grip{this};             // the finger that traces
  std::optional<Vec2> _finger;  // in the world, a frame ago
  bool _drawsLines = false, _hasLimit = true;
};

}  // namespace lumo::Educational::Letters::Tracing
