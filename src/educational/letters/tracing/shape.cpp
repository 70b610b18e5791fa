#include "educational/letters/tracing/shape.h"

#include <sstream>

namespace lumo::Educational::Letters::Tracing {

REGISTER_TYPE(Line)
REGISTER_TYPE(TracingPath)
REGISTER_TYPE(Shape)
REGISTER_TYPE(UserTraceInput)
REGISTER_TYPE(CompoundShape)
REGISTER_TYPE(TracingSheet)

static constexpr float kBodyWidth = 1.2f, kRimWidth = 0.22f;
static constexpr float kPointStep = 0.5f, kPointRadius = 1.1f, kBodyReach = 1.45f;
static constexpr float kLineEndRadius = 0.5f;

static Ref<Line> AddLine(const Ref<Transform>& parent, std::vector<Vec3> points, float width, Color color, int order) {
  Ref<Line> line = SceneObject::Create("Line", parent)->Add<Line>();
  line->worldSpace = false;
  line->layer = "Game";
  line->points = std::move(points);
  line->width = width;
  line->color = color;
  line->order = order;
  return line;
}

static std::vector<Vec3> WithEvenSteps(const std::vector<Vec3>& line) {
  constexpr float kStep = 0.25f;
  const Curve curve({line.begin(), line.end()});
  std::vector<Vec3> points{curve.GetFirstPoint()};
  const float count = std::ceil(curve.Length() / kStep);
  for (float step = 1; step <= count; ++step) points.push_back(curve.At(curve.Length() * step / count));
  return points;
}

// Runs from the first, at 0, to the next, at 1, and so on.
static Color ColorAt(const std::vector<Color>& colors, float place) {
  const auto last = static_cast<size_t>(place);
  return Lerp(colors[last], colors[std::min(last + 1, colors.size() - 1)], place - std::floor(place));
}

// The plain line runs from one colour to one other: it is drawn from corner to corner and from colour to colour.
void Line::Draw(DrawList& list) {
  const std::vector<Vec3> given = std::exchange(points, {});
  const std::vector<Vec3> whole = gradient.empty() || given.empty() ? given : WithEvenSteps(given);
  std::vector<Color> colors{color};
  colors.insert(colors.end(), gradient.begin(), gradient.end());
  auto colorPlace = [&](size_t i) {
    return i == 0 ? 0 : static_cast<float>(i * gradient.size()) / static_cast<float>(whole.size() - 1);
  };
  auto isNextColor = [&](size_t i) { return i > 0 && std::floor(colorPlace(i)) > std::floor(colorPlace(i - 1)); };
  auto isCorner = [&](size_t i) {
    if (i == 0 || i + 1 == whole.size()) return true;
    return Dot(Vec2(whole[i] - whole[i - 1]).Normalized(), Vec2(whole[i + 1] - whole[i]).Normalized()) < 0.93f;
  };
  for (size_t i = 0; i < whole.size(); ++i) {
    points.push_back(whole[i]);
    if (!isCorner(i) && !isNextColor(i)) continue;
    endColor = ColorAt(colors, colorPlace(i));
    LineRenderer::Draw(list);
    color = *endColor;
    if (isCorner(i)) {
      DrawCorner(list, whole[i]);
      points = {whole[i]};
    } else {
      points = {whole[i - 1], whole[i]};  // they overlap, or a bow would have a gap
    }
  }
  points = given;
  color = colors.front();
  endColor.reset();
}

// A ring without a hole.
void Line::DrawCorner(DrawList& list, Vec3 place) {
  const float wholeWidth = width;
  points.clear();
  for (float angle = 0; angle < 360; angle += 15) points.push_back(place + Rotated({wholeWidth * 0.2f, 0}, angle));
  width = wholeWidth * 0.6f, loop = true;
  LineRenderer::Draw(list);
  width = wholeWidth, loop = false;
}

void TracingPath::Init(Curve middle, float numberWaitsAt) {
  curve = std::move(middle);
  SetLeeway(1);
  const std::vector<Vec3> whole = curve.UpTo(curve.Length());
  AddLine(transform, whole, kBodyWidth + kRimWidth, {0.42f, 0.36f, 0.68f}, 10);
  AddLine(transform, whole, kBodyWidth, Color::White, 11);
  _numberWaitsAt = curve.At(numberWaitsAt);
  secondNumber->SetLocalPosition(curve.GetLastPoint());
  AddArrows();
}

// Where a stroke crosses itself or goes back, the next arrow waits until it is clear of the others.
void TracingPath::AddArrows() {
  constexpr float kArrowStep = 2.4f, kArrowRoom = 1;
  std::vector<Vec2> places;
  float length = std::min(kArrowStep, curve.Length() * 0.55f);
  while (length < curve.Length() - 0.8f) {
    const Vec2 place = curve.At(length);
    const bool isFree = std::ranges::none_of(places, [&](Vec2 other) { return Distance(place, other) < kArrowRoom; });
    if (isFree) {
      AddArrow(length);
      places.push_back(place);
    }
    length += isFree ? kArrowStep : kArrowStep / 2;
  }
}

void TracingPath::SetLeeway(float leeway) {
  _leeway = leeway;
  if (curve.Points().size() <= 2)
    fillMethod = curve.Length() > 0 ? FillMethod::Linear : FillMethod::Point;
  else
    fillMethod = curve.IsRound(kPointRadius * leeway) ? FillMethod::Radial : FillMethod::Along;
}

void TracingPath::AddArrow(float length) {
  const Vec2 tip = curve.At(length + 0.3f), tail = curve.At(length - 0.45f), back = (tail - tip).Normalized() * 0.42f;
  constexpr Color kGreen{0.13f, 0.55f, 0.25f};
  AddLine(arrows, {tip + Rotated(back, 40), tip, tip + Rotated(back, -40)}, 0.15f, kGreen, 16);
  AddLine(arrows, {tail, tip}, 0.15f, kGreen, 16);
}

void TracingPath::ShowTurn(Turn turn) {
  const bool now = turn == Turn::Now;
  firstNumber->SetActive(turn != Turn::Done);
  PlaceNumber(now ? curve.GetFirstPoint() : _numberWaitsAt);
  firstNumber->SetLocalScale(now ? 1 : 0.75f);
  firstNumber->Get<SortingGroup>()->order = now ? 24 : 13;
  firstNumber->GetInChildren<SpriteRenderer>(true)->color = now ? Color{0.2f, 0.72f, 0.3f} : Color{0.68f, 0.66f, 0.82f};
  secondNumber->SetActive(now && Distance(curve.GetFirstPoint(), curve.GetLastPoint()) > 1);
  arrows->SetActive(now);
  fill->order = now ? 17 : 15;
}

void TracingPath::PlaceNumber(Vec2 place) {
  _numberGoal = place;
  if (!_numbersFly) firstNumber->SetLocalPosition(place);
}

void TracingPath::LetNumbersFlyIn() {
  _numbersFly = true;
  firstNumber->SetLocalPosition(Vec2{});
  secondNumber->SetLocalPosition(Vec2{});
}

void TracingPath::MoveNumbers() {
  const float share = std::min(1.0f, 6 * Time::Delta());
  firstNumber->SetLocalPosition(Lerp(Vec2(firstNumber->LocalPosition()), _numberGoal, share));
  secondNumber->SetLocalPosition(Lerp(Vec2(secondNumber->LocalPosition()), curve.GetLastPoint(), share));
}

int TracingPath::PointCount() const { return static_cast<int>(std::ceil(curve.Length() / kPointStep)) + 1; }

float TracingPath::LengthAtPoint(int index) const {
  return std::clamp(static_cast<float>(index) * kPointStep, 0.0f, curve.Length());
}

bool TracingPath::StartsAt(Vec2 finger) const {
  return Distance(finger, curve.GetFirstPoint()) <= kPointRadius * _leeway;
}

bool TracingPath::EndsAt(Vec2 finger) const {
  return Distance(finger, curve.GetLastPoint()) < kLineEndRadius * _leeway;
}

bool TracingPath::Covers(Vec2 finger) const { return curve.DistanceTo(finger) <= kBodyReach * _leeway; }

void TracingPath::TakePoints(Vec2 finger) {
  while (!HasAllPoints() && Distance(finger, curve.At(LengthAtPoint(tracedPoints))) <= kPointRadius * _leeway)
    ++tracedPoints;
}

// Only the stretch just passed counts: where a stroke meets itself, the paint mustn't jump.
float TracingPath::LengthNear(Vec2 finger) const {
  const float passed = LengthAtPoint(tracedPoints - 1);
  return curve.Nearest(finger, std::max(passed - 2 * kPointRadius * _leeway, 0.0f), passed);
}

// The paint stops at the last point passed, or a finger on the A's right leg would colour the left one.
void TracingPath::SetFillAmount(float amount) {
  const float length = fillMethod == FillMethod::Radial ? curve.LengthAtAngle(amount * 360) : amount * curve.Length();
  _shownGoal = curve.Length() > 0 ? std::min(length, LengthAtPoint(tracedPoints - 1)) / curve.Length() : amount;
  Paint(_shownGoal);
}

void TracingPath::Paint(float share) {
  _shown = share;
  fill->points = share > 0 ? curve.UpTo(share * curve.Length()) : std::vector<Vec3>{};
}

void TracingPath::DrawLine(Vec2 finger) {
  _shown = _shownGoal = curve.Length() > 0 ? LengthNear(finger) / curve.Length() : 1;
  if (!_drawn.empty() && Distance(finger, _drawn.back()) < kPointStep) return;
  _drawn.push_back(finger);
  const std::vector<Vec2> smooth = BezierInterpolate(_drawn);
  fill->points.assign(smooth.begin(), smooth.end());
}

void TracingPath::AutoFill() {
  completed = true;
  _shownGoal = 1;
  Paint(_shown);
}

void TracingPath::Reset() {
  completed = false;
  tracedPoints = 0;
  _shownGoal = 0;
  _drawn.clear();
  Paint(_shown);
}

void TracingPath::OnUpdate() {
  if (_numbersFly) MoveNumbers();
  const float step = 1.2f * Time::Delta();
  if (_shown != _shownGoal) Paint(std::clamp(_shownGoal, _shown - step, _shown + step));
}

Ref<Shape> Shape::Create(const ShapesManager& catalogue, int ID, const Ref<Transform>& parent, bool isAlone) {
  const ShapesManager::Entry& entry = catalogue.shapes.at(static_cast<size_t>(ID));
  Ref<Shape> shape = Copy(FindTemplate("TracingShape"), parent)->Get<Shape>();
  shape->object->name = entry.symbol;
  shape->_isFigure = catalogue.figures;
  shape->enablePriorityOrder = entry.enablePriorityOrder;
  shape->Build(ReadStrokes(entry.strokes), isAlone);
  return shape;
}

// A stroke that begins on an earlier one keeps its number where it has left that, off its number and arrows.
float Shape::BesideEarlierStrokes(const Curve& stroke) const {
  constexpr float kOnIt = 0.8f, kBesideIt = 1.35f;
  auto isWithin = [&](float distance, float length) {
    return std::ranges::any_of(tracingPaths,
                               [&](auto& path) { return path->curve.DistanceTo(stroke.At(length)) < distance; });
  };
  if (!isWithin(kOnIt, 0)) return 0;
  float length = 0;
  while (length < stroke.Length() && isWithin(kBesideIt, length)) length += 0.1f;
  return length < stroke.Length() ? length : 0;
}

// All letters of a text stand on the same lines, so that b is seen to be tall and p to hang below. The lines of a
// letter that is alone grow with it.
void Shape::Build(const std::vector<Curve>& curves, bool isAlone) {
  constexpr float kSmallMiddle = 0.28f, kMostGrowth = 1.6f;
  std::vector<Vec3> all;
  for (auto& curve : curves) all.insert(all.end(), curve.Points().begin(), curve.Points().end());
  const Rect bounds = BoundsOf(all);
  const bool isSmall = !_isFigure && std::islower(Name()[0]), grows = isSmall && isAlone;
  const float growth = grows ? std::min(kMostGrowth, kCapitalHeight / bounds.Size().y) : 1;
  Vec2 middle = bounds.Center() * growth;
  if (!_isFigure && !grows) middle.y = kCapitalHeight * (isSmall ? kSmallMiddle : 0.5f);
  writingLines->SetLocalPosition(Vec2{0, -middle.y});
  writingLines->SetLocalScale(Vec3{1, growth, 1});
  writingLines->SetActive(!_isFigure);
  if (grows) writingLines->Find("Top line")->SetActive(bounds.Max().y > 0.95f * kCapitalHeight);
  std::vector<Vec2> outline;
  for (auto& curve : curves) {
    std::vector<Vec2> points = curve.Points();
    for (Vec2& point : points) point = point * growth - middle;
    outline.insert(outline.end(), points.begin(), points.end());
    const Curve middleLine(points);
    const float numberWaitsAt = BesideEarlierStrokes(middleLine);
    auto& path = tracingPaths.emplace_back(Copy(pathTemplate, content));
    path->SetActive(true);
    path->Init(middleLine, numberWaitsAt);
  }
  _outline = Curve(outline);
  ShowPathNumbers(false);
}

void Shape::FitToScreen() {
  const float r = Screen::Aspect();
  content->SetLocalScale(std::clamp(((0.176f * r - 0.585f) * r + 0.31f) * r + 1.2989f, 0.75f, 1.1f));
}

void Shape::LetNumbersFlyIn() {
  for (auto& path : tracingPaths) path->LetNumbersFlyIn();
}

void Shape::SetUpLineWidth(float width) {
  if (DataManager::GetTracingModeValue() != ShapesManager::TracingMode::LINE) return;
  for (auto& path : tracingPaths) path->fill->width *= width;
}

void Shape::ShowWritten() {
  writingLines->SetActive(false);
  for (auto& path : tracingPaths) {
    path->ShowTurn(TracingPath::Turn::Done);
    path->fill->points = path->curve.UpTo(path->curve.Length());
  }
}

Ref<TracingPath> Shape::CurrentPath() const {
  for (auto& path : tracingPaths)
    if (!path->completed) return path;
  return nullptr;
}

float Shape::TracedShare() const {
  float share = 0;
  for (auto& path : tracingPaths) share += path->TracedShare() / static_cast<float>(tracingPaths.size());
  return share;
}

bool Shape::IsCurrentPath(const Ref<TracingPath>& path) const {
  return enablePriorityOrder ? path == CurrentPath() : !path->completed;
}

void Shape::ShowPathNumbers(bool hasTurn) {
  using enum TracingPath::Turn;
  for (auto& path : tracingPaths) path->ShowTurn(path->completed ? Done : hasTurn && IsCurrentPath(path) ? Now : Later);
}

bool Shape::Covers(Vec2 place) const {
  return std::ranges::any_of(tracingPaths, [&](auto& path) { return path->Covers(place); });
}

void Shape::Celebrate() {
  Tween::KillTarget(content, true);
  Tween::PunchScale(content, {0.1f, 0.1f}, {.duration = 0.8f, .vibrato = 4});
}

bool CompoundShape::CanDraw(const std::string& text) {
  for (auto& catalogue : FindAll<ShapesManager>())
    if (std::ranges::any_of(text, [&](char character) { return catalogue->IndexOf({character}) >= 0; })) return true;
  return false;
}

void CompoundShape::Generate() {
  for (auto& shape : std::exchange(shapes, {})) Destroy(Ref<SceneObject>(shape->object));
  std::vector<std::string> lines;
  std::string characters = text;
  std::erase_if(characters, [](char byte) { return (byte & 0xC0) == 0x80; });  // an ö has two bytes in one cell
  std::istringstream typed(characters);
  for (std::string line; std::getline(typed >> std::ws, line);)
    lines.push_back(line.substr(0, line.find_last_not_of(' ') + 1));

  Vec2 cells{1, std::max(static_cast<float>(lines.size()), 1.0f)};
  float row = (cells.y - 1) / 2;
  for (auto& line : lines) {
    cells.x = std::max(cells.x, static_cast<float>(line.size()));
    float column = (1 - static_cast<float>(line.size())) / 2;
    for (char character : line) {
      for (auto& catalogue : FindAll<ShapesManager>()) {
        const int ID = catalogue->IndexOf({character});
        if (ID < 0) continue;
        auto& shape = shapes.emplace_back(Shape::Create(*catalogue, ID, transform));
        const Vec2 toBaseLine{0, -shape->writingLines->LocalPosition().y - kCapitalHeight * 0.35f};
        shape->transform->SetLocalPosition(Vec2{column, row} * characterOffset + toBaseLine);
        shape->SetUpLineWidth(catalogue->GameCompoundShapeLineWidth);
        break;
      }
      ++column;
    }
    --row;
  }
  const Vec2 size = cells * characterOffset;
  const float scale = std::min(area.x / size.x, area.y / size.y);
  transform->SetLocalScale(scale);
  constexpr float kFingerReach = 0.75f;  // of the reach on a shape of full size
  for (auto& path : GetAllInChildren<TracingPath>(true)) path->SetLeeway(std::max(1.0f, kFingerReach / scale));
}

void TracingSheet::OnFirstFrame() {
  constexpr int kColumns = 13;
  int cell = 0;
  for (auto& catalogue : FindAll<ShapesManager>()) {
    for (int ID = 0; ID < catalogue->Count(); ++ID, ++cell) {
      Ref<Shape> shape = Shape::Create(*catalogue, ID, transform, true);
      shape->transform->SetLocalPosition(
          Vec2{static_cast<float>(cell % kColumns) * 11, static_cast<float>(cell / kColumns) * -12});
      for (auto& path : shape->tracingPaths) {
        path->ShowTurn(TracingPath::Turn::Now);
        path->secondNumber->SetActive(false);
        path->ShowNumberAside();
      }
    }
  }
}

}  // namespace lumo::Educational::Letters::Tracing
