#include "colouring/brushes/special_brushes.h"

namespace lumo::Colouring {

REGISTER_TYPE(SimpleColorBrush)
REGISTER_TYPE(PanicleColorBrush)
REGISTER_TYPE(BubbleBrush)
REGISTER_TYPE(GlowBrush)
REGISTER_TYPE(FillBrush)
REGISTER_TYPE(SplashPaintBrush)
REGISTER_TYPE(TextureColoring)
REGISTER_TYPE(CombinedBrush)

void SimpleColorBrush::UpdatePaintRenderer(Vec2 newPosition) {
  constexpr float kLeastMove = 0.02f, kStampsAUnit = 16;
  constexpr int kMostStamps = 30;
  const float length = Distance(newPosition, _lastSpawnPos);
  if (length < kLeastMove) return;  // a slow finger's moves add up
  const int count = std::clamp(static_cast<int>(kStampsAUnit * length), 1, kMostStamps);
  for (int i = 0; i < count; ++i)
    Stamp(Lerp(newPosition, _lastSpawnPos, static_cast<float>(i) / static_cast<float>(count)), Turn());
  _lastSpawnPos = newPosition;
}

void BubbleBrush::StartPaintRenderer(Vec2 start) {
  for (int i = 0; i < particleCount; ++i) {
    const float hue = Hue() + (coloringMode == ColorintMode::TRANSPARENT ? 0 : Random::Range(-0.1f, 0.1f));
    const float alpha = coloringMode == ColorintMode::HUE ? 1 : Random::Range(0.5f, 1.0f);
    const float scale = Random::Range(0.2f, 0.5f);
    Stamp(start + Random::InsideUnitCircle() * spawnRadiuses, 0, scale,
          Color::FromHsv(Repeat(hue, 1), 1, 1).WithAlpha(alpha));
  }
}

void BubbleBrush::UpdatePaintRenderer(Vec2 newPosition) {
  while (StepTowards(newPosition, maxDistance * brushSize)) StartPaintRenderer(_lastSpawnPos);
}

void GlowBrush::StartPaintRenderer(Vec2 start) {
  for (int i = 0; i < 3; ++i) Stamp(start, AnyTurn());
}

void GlowBrush::UpdatePaintRenderer(Vec2 newPosition) {
  while (StepTowards(newPosition, maxDistance * brushSize)) Stamp(_lastSpawnPos, AnyTurn());
}

void TextureColoring::UpdatePaintRenderer(Vec2 newPosition) {
  while (StepTowards(newPosition, maxDistance * brushSize)) Stamp(_lastSpawnPos);
}

void CombinedBrush::Init() {
  One->Init();
  Two->Init();
}

void CombinedBrush::SetColor(const Color& color) {
  One->SetColor(color);
  Two->SetColor(color);
}

void CombinedBrush::SetTexture(const Ref<Sprite>& pattern) {
  One->SetTexture(pattern);
  Two->SetTexture(pattern);
}

void CombinedBrush::StartPaint(Stamps& stamps, Vec2 start) {
  One->StartPaint(stamps, start);
  Two->StartPaint(stamps, start);
}

void CombinedBrush::UpdatePaint(Stamps& stamps, Vec2 newPosition) {
  One->UpdatePaint(stamps, newPosition);
  Two->UpdatePaint(stamps, newPosition);
}

}  // namespace lumo::Colouring
