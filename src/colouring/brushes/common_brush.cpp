#include "colouring/brushes/common_brush.h"

namespace lumo::Colouring {

REGISTER_TYPE(CommonBrush)
REGISTER_TYPE(FireWorkBrush)
REGISTER_TYPE(RainbowBrush)
REGISTER_TYPE(GlowParticleBrush)

static float Within(Vec2 range) { return Random::Range(range.x, range.y); }
static float AngleOf(Vec2 direction) { return std::atan2(direction.y, direction.x) * kRadToDeg; }

void CommonBrush::Init() {
  GameColoringBrushBase::Init();
  if (brushColors) brushColor = GetNextColor();
  _currentScale = scaleMinMax.x;
}

void CommonBrush::StartPaintRenderer(Vec2) {
  _randomScaleAtStart = enableRandomScaleAtStart ? Within(startScaleRatio) : 1;
  PaintStep({});
}

void CommonBrush::UpdatePaintRenderer(Vec2 newPosition) {
  if (!enableUpdateLoop) return;
  const Vec2 direction = (newPosition - _lastSpawnPos).Normalized();
  while (StepTowards(newPosition, Spacing())) PaintStep(direction);
}

float CommonBrush::Spacing() const {
  return maxDistance * (enableMaxDistanceNormalization ? brushSize : 1) * (enableIncrementalScale ? _currentScale : 1);
}

void CommonBrush::PaintStep(Vec2 direction) {
  for (int i = 0; i < (enableSubParticles ? subParticleCount : 1); ++i) {
    const float degrees = RotationEffect(direction), scale = ScaleEffect();
    const Vec2 place = PositionEffect(direction);
    Stamp(place, degrees, scale, ColorEffector());
  }
}

float CommonBrush::RotationEffect(Vec2 direction) {
  if (enableRandomRotation && enableRotationFroword)
    return AngleOf(direction) + Random::Range(-rotationAngle.x, rotationAngle.y);
  if (enableRandomRotation) return Within(rotationAngle);
  if (!enableRotationFroword) return 0;
  return AngleOf(Lerp(std::exchange(_lastAngle, direction), direction, 0.5f));
}

float CommonBrush::ScaleEffect() {
  const float scale = _randomScaleAtStart * (enableRandomScale ? Within(scaleRatio) : 1);
  if (!enableIncrementalScale) return scale;
  if (_currentScale >= scaleMinMax.y) _incrementDirection = -1;
  if (_currentScale <= scaleMinMax.x) _incrementDirection = 1;
  _currentScale = std::clamp(_currentScale, scaleMinMax.x, scaleMinMax.y) + incrementAmount * _incrementDirection;
  return scale * _currentScale;
}

Vec2 CommonBrush::PositionEffect(Vec2 direction) const {
  if (!enablePositionEffector) return {};
  Vec2 place = _lastSpawnPos;
  if (enableRundomPositionDeviation) place += Vec2{-direction.y, direction.x} * Within(deviatonRation);
  if (enableSubParticles) place += Random::InsideUnitCircle() * subParticleRadius;
  return place;
}

Color CommonBrush::ColorEffector() {
  if (enableCircularHUE) {
    if (_hue > 1) _hue = 0;
    return Color::FromHsv(Repeat(std::exchange(_hue, _hue + hueStep), 1), 0.9f, 1);
  }
  if (enableDistanceColorChange) {
    ColorChangeByDistance();
    return brushColor;
  }
  return enableHUEDeviation ? Color::FromHsv(Repeat(Hue() + Within(hueDeviation), 1), 1, 1) : brushColor;
}

void CommonBrush::ColorChangeByDistance() {
  const Vec2 way = _lastSpawnPos - _lastColorChangePos;
  const float changes = std::floor(way.Length() / colorChangeDistance);
  if (changes < 1) return;
  _lastColorChangePos += way.Normalized() * (colorChangeDistance * changes);
  brushColor = GetNextColor();
}

void FireWorkBrush::StartPaintRenderer(Vec2 start) {
  if (!enableRandomBrush) currentBrushTexture = GetNexBrushTexture();
  CommonBrush::StartPaintRenderer(start);
}

void RainbowBrush::Init() {
  CommonBrush::Init();
  enableCircularHUE = enableCircularHue;
  enableDistanceColorChange = true;
}

void GlowParticleBrush::Init() {
  CommonBrush::Init();
  if (enableRandomBrushTexture && brushTextures) currentBrushTexture = GetNexBrushTexture();
}

void GlowParticleBrush::StartPaintRenderer(Vec2 start) {
  CommonBrush::StartPaintRenderer(start);
  for (int i = 1; i < startDrawCount; ++i) PaintStep({});
}

}  // namespace lumo::Colouring
