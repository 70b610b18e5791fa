#include "colouring/painting/stroke_painting.h"

namespace lumo::Colouring {

REGISTER_TYPE(SimplePaintingSystem)
REGISTER_TYPE(MultiLayerPaintingSystem)
REGISTER_TYPE(GlowPaintingSystem)

// ---- strokes

void StrokePaintingSystem::Prepare(const Ref<LayeredPicture>&) {
  gameColoringBrushBase = nullptr;  // whichever is chosen is taken up anew
}

void StrokePaintingSystem::SetGameColoringBrushBase(const Ref<GameColoringBrushBase>& brush) {
  if (brush == gameColoringBrushBase) return;
  LetGo();  // another finger may have chosen it
  gameColoringBrushBase = brush;
  brush->Init();
}

// The fingers of a flat hand land right after each other. What they paint is taken back at once.
bool StrokePaintingSystem::IsOfSameTap(const Target& target) {
  const double before = std::exchange(_pressedAt, Time::Real());
  return _pressedAt - before < Input::kLanding && _commonBrushHistory.IsNewestOn(target);
}

bool StrokePaintingSystem::Press(Vec2 place) {
  const std::optional<Target> target = activeArtboard->OverlapPoint(place);
  if (!target) return false;
  hasBeenDrawn = true;
  _regionAtLine.reset();
  if (IsOfSameTap(*target)) {
    Dab(place);
  } else {
    BeforeStroke();
    Begin(*target, place);
    commandInvoker->AddCommand(this);
  }
  if (activeArtboard->IsOnLine(place)) _regionAtLine = target->region.dataID;
  return true;
}

void StrokePaintingSystem::Begin(const Target& target, Vec2 place) {
  _commonBrushHistory.Register(target);
  Dab(place);
}

void StrokePaintingSystem::Dab(Vec2 place) {
  Stamps stamps;
  gameColoringBrushBase->StartPaint(stamps, place);
  _commonBrushHistory.Paint(stamps);
  _brushLastPosition = place;
  _heading = {};
}

// Who begins on a line means the region into which the finger goes.
void StrokePaintingSystem::FindMeantRegion(Vec2 place) {
  constexpr float kBesideLine = 0.3f;
  const Vec2 from = _brushLastPosition;
  if (Distance(from, place) < kBesideLine) return;
  const auto meant = activeArtboard->OverlapPoint(from + (place - from).Normalized() * kBesideLine);
  const size_t begun = *std::exchange(_regionAtLine, std::nullopt);
  if (!meant || meant->region.dataID == begun) return;
  _commonBrushHistory.Undo();
  Begin(*meant, from);
}

// A fast finger is seen at places far apart. The way to the new one is a bow that leaves as the last one arrived.
void StrokePaintingSystem::MoveTo(Vec2 place) {
  constexpr float kPiece = 0.3f, kBend = 0.35f;
  if (_regionAtLine) FindMeantRegion(place);
  if (_regionAtLine) return;
  const Vec2 from = _brushLastPosition;
  const float length = Distance(from, place);
  if (length == 0) return;
  const bool turnsBack = Dot(_heading, place - from) <= 0;
  const Vec2 bend = turnsBack ? Lerp(from, place, 0.5f) : from + _heading * (length * kBend);
  const float pieces = std::ceil(length / kPiece);
  Stamps stamps;
  for (float piece = 1; piece <= pieces; ++piece) {
    const float share = piece / pieces;
    const Vec2 next = Lerp(Lerp(from, bend, share), Lerp(bend, place, share), share);
    gameColoringBrushBase->UpdatePaint(stamps, next);
  }
  _commonBrushHistory.Paint(stamps);
  _brushLastPosition = place;
  _heading = (place - bend).Normalized();
}

void StrokePaintingSystem::Undo() {
  LetGo();
  _commonBrushHistory.Undo();
}

void StrokePaintingSystem::Clear() {
  PaintingBase::Clear();
  _commonBrushHistory.Clear();
}

// ---- with the panel of brushes

void SimplePaintingSystem::Prepare(const Ref<LayeredPicture>& page) {
  StrokePaintingSystem::Prepare(page);
  SC_systemStickers->CallBack_IconDragBegin = {this, &PaintingBase::Deactivate};
  SC_systemStickers->CallBack_IconDragEnd = {this, &PaintingBase::Activate};
  SC_systemStickers->CallBack_IconPlaced = {this, [this] { hasBeenDrawn = true; }};
  SC_systemStickers->Show(activeArtboard);
  SC_PanelBrush->CallBack_OnColoringBrushClick = {this, &SimplePaintingSystem::OnColoringBrushClick};
  SC_PanelBrush->CallBack_OnPattenBrushClick = {this, &SimplePaintingSystem::OnPattenBrushClick};
  SC_PanelBrush->CallBack_OnStickerBrushClick = {this, &SimplePaintingSystem::OnStickerBrushClick};
  SC_PanelBrush->Show();
}

void SimplePaintingSystem::Hide() {
  SC_PanelBrush->SetActive(false);
  SC_systemStickers->Hide();
  Deactivate();
}

void SimplePaintingSystem::Clear() {
  SC_systemStickers->Clear();
  StrokePaintingSystem::Clear();
}

void SimplePaintingSystem::TakeBrush(const Ref<GameColoringBrushBase>& brush) {
  brush->enableRandomBrush = enableRundomColors = enableRundomPatterns = false;
  SC_systemStickers->Deactivate();
  Activate();
  SetGameColoringBrushBase(brush);
}

void SimplePaintingSystem::OnColoringBrushClick(Ref<GameColoringBrushBase> brush, Color color, BrushType type,
                                                bool isFromCircle) {
  TakeBrush(brush);
  enableRundomColors = type == BrushType::RANDOM;
  if (!enableRundomColors) return brush->SetColor(color);
  if (isFromCircle || !nextColor) DrawNextColor();
}

void SimplePaintingSystem::OnPattenBrushClick(Ref<GameColoringBrushBase> brush, Ref<Sprite> pattern, BrushType type) {
  TakeBrush(brush);
  enableRundomPatterns = type == BrushType::RANDOM;
  if (enableRundomPatterns) return DrawNextPattern();
  brush->SetTexture(pattern);
}

void SimplePaintingSystem::OnStickerBrushClick(Ref<Sprite> sticker, BrushType type) {
  SC_systemStickers->isRandomBrush = type == BrushType::RANDOM;
  SC_systemStickers->SelectItemIcon(sticker);
  SC_systemStickers->Activate();
  Deactivate();
}

void SimplePaintingSystem::BeforeStroke() {
  if (enableRundomColors) {
    gameColoringBrushBase->SetColor(*nextColor);
    DrawNextColor();
  }
  if (enableRundomPatterns) {
    gameColoringBrushBase->SetTexture(nextPattern);
    DrawNextPattern();
  }
}

void SimplePaintingSystem::DrawNextColor() {
  nextColor = gameColoringBrushBase->GetNextColor();
  SC_PanelBrush->SetActiveBrushColor(*nextColor);
}

void SimplePaintingSystem::DrawNextPattern() {
  nextPattern = gameColoringBrushBase->GetNextPattern();
  SC_PanelBrush->SetBrushPatten(nextPattern);
}

// ---- pages

namespace {

struct LinearEquaton {
  float slope = 0, yIntercept = 0;
  float Solve(float x) const { return slope * x + yIntercept; }
};

// The line that passes nearest to all points.
LinearEquaton LinearRegression(const std::vector<Vec2>& points) {
  if (points.size() < 2) throw std::invalid_argument("you should pass at least two points to method");
  Vec2 mean;
  for (Vec2 point : points) mean += point / static_cast<float>(points.size());
  Vec2 spread;
  for (Vec2 point : points) spread += (point - mean) * (point.x - mean.x);
  const float slope = spread.y / spread.x;
  return {slope, mean.y - slope * mean.x};
}

}  // namespace

// A page goes on to the sheet's edges. Its sides are scenery, which a narrow screen may cut off.
constexpr float kBleed = 0.25f, kScenery = 2.2f;

float MultiLayerPaintingSystem::ScaleOf(const LayeredPicture& page) const {
  const Vec2 room = Room().Size(), least = page.size - 2 * Vec2{kBleed + kScenery, kBleed};
  return std::min({LinearRegression(_scaleData).Solve(Screen::Aspect()), room.x / least.x, room.y / least.y});
}

Rect MultiLayerPaintingSystem::SheetFor(const Ref<LayeredPicture>& page) const {
  const Rect room = Room();
  const Vec2 most = (page->size - 2 * Vec2{kBleed, kBleed}) * ScaleOf(*page);
  return Rect::Around(room.Center(), {std::min(room.width, most.x), std::min(room.height, most.y)});
}

void MultiLayerPaintingSystem::Prepare(const Ref<LayeredPicture>& page) {
  ArtboarGenerator::AddPage(*activeArtboard, *page, ScaleOf(*page),
                            {0, -LinearRegression(_positionData).Solve(Screen::Aspect())});
  SimplePaintingSystem::Prepare(page);
}

// Clouds may stay white.
bool MultiLayerPaintingSystem::IsFinished() const {
  constexpr float kShare = 0.92f;
  return activeArtboard->arrayElements.back()->PaintedShare() > kShare;
}

void MultiLayerPaintingSystem::ComeAlive(const std::string& act) {
  activeArtboard->GetInChildren<Hero>()->ComeAlive(act);
}

// ---- light

void GlowPaintingSystem::Prepare(const Ref<LayeredPicture>& page) {
  StrokePaintingSystem::Prepare(page);
  SC_PanelBrushGlow->CallBack_OnColoringBrushClick = {this, &StrokePaintingSystem::SetGameColoringBrushBase};
  SetGameColoringBrushBase(SC_PanelBrushGlow->SelectedBrush());
}

}  // namespace lumo::Colouring
