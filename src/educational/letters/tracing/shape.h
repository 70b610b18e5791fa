#pragma once

#include "educational/letters/tracing/shapes_manager.h"
#include "educational/letters/tracing/strokes.h"

namespace lumo::Educational::Letters::Tracing {

// A line with round ends and corners, in opaque colours.
class Line : public LineRenderer {
  FIELDS(LineRenderer)
  std::vector<Color> gradient;  // from its colour it runs through these, if any
  void Draw(DrawList& list) override;

 private:
  void DrawCorner(DrawList& list, Vec3 place);
};

// One stroke of a shape. Its points, a step apart, must be passed in order. Places are those of the shape's content.
class TracingPath : public Component {
  FIELDS(Component, completeOffset, fill, firstNumber, secondNumber, arrows)
  enum class Turn { Later, Now, Done };
  // What tells how far the finger has come. Along is for the strokes that neither an angle nor a distance can follow.
  enum class FillMethod { Radial, Linear, Point, Along };
  float completeOffset = 0.85f;  // of the stroke's own fill: a bow's is less than a full turn
  Ref<Line> fill;
  Ref<Transform> firstNumber, secondNumber, arrows;  // the dot at its start, the star at its end, the way between
  Curve curve{{Vec2{}}};
  FillMethod fillMethod = FillMethod::Point;
  bool completed = false;
  int tracedPoints = 0;

  void Init(Curve middle, float numberWaitsAt);
  void SetLeeway(float leeway);  // widens every reach, for a shape that is shown small
  void ShowTurn(Turn turn);
  void ShowNumberAside() { PlaceNumber(_numberWaitsAt); }  // clear of an earlier stroke's
  void LetNumbersFlyIn();

  bool StartsAt(Vec2 finger) const;
  bool EndsAt(Vec2 finger) const;
  bool Covers(Vec2 finger) const;  // as generously as a small finger needs
  void TakePoints(Vec2 finger);
  bool IsHalfDone() const { return 2 * tracedPoints > PointCount(); }
  bool HasAllPoints() const { return tracedPoints == PointCount(); }
  float TracedShare() const { return completed ? 1 : static_cast<float>(tracedPoints) / PointCount(); }
  float LengthNear(Vec2 finger) const;
  float FullAmount() const { return fillMethod == FillMethod::Radial ? curve.Sweep() / 360 : 1; }

  void SetFillAmount(float amount);
  void DrawLine(Vec2 finger);
  void AutoFill();  // completes it
  void Reset();
  bool IsFull() const { return _shown >= 1; }
  void OnUpdate() override;

 private:
  int PointCount() const;
  float LengthAtPoint(int index) const;
  void Paint(float share);
  void PlaceNumber(Vec2 place);
  void MoveNumbers();
  void AddArrows();
  void AddArrow(float length);
  float _leeway = 1;
  float _shown = 0, _shownGoal = 0;  // shares of its length
  std::vector<Vec2> _drawn;          // the finger's own line
  Vec2 _numberWaitsAt, _numberGoal;
  bool _numbersFly = false;
};

// A letter, number or figure, drawn from its strokes around its middle.
class Shape : public Component {
  FIELDS(Component, content, pathTemplate, writingLines)
  Ref<Transform> content, writingLines;
  Ref<TracingPath> pathTemplate;
  std::vector<Ref<TracingPath>> tracingPaths;
  bool completed = false;
  bool enablePriorityOrder = true;  // without it, any stroke may come next

  // Alone, a small letter is as large as a capital; else all keep the size that they have in a word.
  static Ref<Shape> Create(const ShapesManager& catalogue, int ID, const Ref<Transform>& parent, bool isAlone = false);
  void FitToScreen();
  void LetNumbersFlyIn();
  void SetUpLineWidth(float width);  // beside a painted stroke's, where lines are drawn
  void ShowWritten();                // without lines, numbers and arrows
  bool IsCurrentPath(const Ref<TracingPath>& path) const;
  Ref<TracingPath> CurrentPath() const;  // the first that isn't completed
  float TracedShare() const;
  void ShowPathNumbers(bool hasTurn);
  bool Covers(Vec2 place) const;
  bool Surrounds(Vec2 place) const { return _isFigure && _outline.Encloses(place); }
  void Celebrate();

 private:
  float BesideEarlierStrokes(const Curve& stroke) const;
  void Build(const std::vector<Curve>& curves, bool isAlone);
  bool _isFigure = false;
  Curve _outline{{Vec2{}}};  // of a figure, whose sides are strokes
};

// While there is one, its text is traced in place of a catalogue.
class UserTraceInput : public Component {
  FIELDS(Component, text)
  std::string text;
};

// Lines of text, laid out as shapes. A character that no catalogue has leaves its cell empty.
class CompoundShape : public Component {
  FIELDS(Component, text, characterOffset, area)
  std::string text;
  Vec2 characterOffset{10.5f, 13.5f};
  Vec2 area{17, 10};  // it shrinks to fit into this
  std::vector<Ref<Shape>> shapes;
  void Generate();
  static bool CanDraw(const std::string& text);  // any of it
};

// Every shape of the catalogues with its numbers and arrows: make shot SCENE=TracingSheet.
class TracingSheet : public Component {
  FIELDS(Component)
  void OnFirstFrame() override;
};

}  // namespace lumo::Educational::Letters::Tracing
