#pragma once

#include "colouring/brushes/brush.h"

namespace lumo::Colouring {

// Stamps at even steps. Its data switch on what varies from one to the next: turn, size, place and colour.
class CommonBrush : public GameColoringBrushBase {
  FIELDS(GameColoringBrushBase, enableUpdateLoop, maxDistance, enableMaxDistanceNormalization, enableSubParticles,
         subParticleRadius, subParticleCount, enablePositionEffector, enableRundomPositionDeviation, deviatonRation,
         enableRotationFroword, enableRandomRotation, rotationAngle, enableRandomScaleAtStart, startScaleRatio,
         enableIncrementalScale, incrementAmount, scaleMinMax, enableRandomScale, scaleRatio, enableDistanceColorChange,
         colorChangeDistance, enableCircularHUE, hueStep, enableHUEDeviation, hueDeviation)
  void Init() override;

 protected:
  void StartPaintRenderer(Vec2 start) override;
  void UpdatePaintRenderer(Vec2 newPosition) override;
  void PaintStep(Vec2 direction);

  bool enableDistanceColorChange = false, enableCircularHUE = false;  // the rainbow holds before all else

 private:
  float Spacing() const;
  float RotationEffect(Vec2 direction);
  float ScaleEffect();
  Vec2 PositionEffect(Vec2 direction) const;
  Color ColorEffector();
  void ColorChangeByDistance();

  bool enableUpdateLoop = true;  // off: only a touch leaves something
  float maxDistance = 0.1f;
  bool enableMaxDistanceNormalization = false;  // the spacing counts in brush sizes
  bool enableSubParticles = false;              // each step is a cloud
  float subParticleRadius = 1;
  int subParticleCount = 0;
  bool enablePositionEffector = true, enableRundomPositionDeviation = false;
  Vec2 deviatonRation{-1, 1};
  bool enableRotationFroword = false, enableRandomRotation = false;
  Vec2 rotationAngle{-10, 10};
  bool enableRandomScaleAtStart = false, enableIncrementalScale = false, enableRandomScale = false;
  Vec2 startScaleRatio{0.5f, 1}, scaleMinMax{0.5f, 1}, scaleRatio{0.5f, 1};
  float incrementAmount = 0.01f, colorChangeDistance = 0.1f, hueStep = 0.01f;
  bool enableHUEDeviation = false;
  Vec2 hueDeviation{-0.1f, 0.1f};

  Vec2 _lastAngle, _lastColorChangePos;
  float _randomScaleAtStart = 1, _currentScale = 0, _incrementDirection = 1, _hue = 0;
};

// Each stroke scatters the next of its shapes, whoever chooses the colour.
class FireWorkBrush : public CommonBrush {
  FIELDS(CommonBrush)

 protected:
  void StartPaintRenderer(Vec2 start) override;
};

// Runs through the rainbow, or else through its palette.
class RainbowBrush : public CommonBrush {
  FIELDS(CommonBrush, enableCircularHue)
  void Init() override;
  void SetColor(const Color&) override {}

 private:
  bool enableCircularHue = false;
};

// Shining shapes; a touch leaves several.
class GlowParticleBrush : public CommonBrush {
  FIELDS(CommonBrush, startDrawCount)
  void Init() override;

 protected:
  void StartPaintRenderer(Vec2 start) override;

 private:
  int startDrawCount = 1;
};

}  // namespace lumo::Colouring
