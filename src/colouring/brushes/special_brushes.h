#pragma once

#include "colouring/brushes/brush.h"

namespace lumo::Colouring {

// A felt pen: plain stamps between the finger's places.
class SimpleColorBrush : public GameColoringBrushBase {
  FIELDS(GameColoringBrushBase)

 protected:
  void UpdatePaintRenderer(Vec2 newPosition) override;
  bool BeginsWithFirstEntry() const override { return true; }
  virtual float Turn() const { return 0; }
};

// Bristles: each stamp is turned, and only a move leaves paint. No page offers it yet.
class PanicleColorBrush : public SimpleColorBrush {
  FIELDS(SimpleColorBrush)

 protected:
  void StartPaintRenderer(Vec2) override {}
  float Turn() const override { return AnyTurn(); }
};

enum class ColorintMode { HUE = 0, TRANSPARENT = 1, HUE_TRANSPARENT = 2 };

// Clusters of bubbles in colours near its own.
class BubbleBrush : public GameColoringBrushBase {
  FIELDS(GameColoringBrushBase, coloringMode, particleCount, spawnRadiuses, maxDistance)

 protected:
  void StartPaintRenderer(Vec2 start) override;
  void UpdatePaintRenderer(Vec2 newPosition) override;
  bool BeginsWithFirstEntry() const override { return true; }

 private:
  ColorintMode coloringMode = ColorintMode::HUE;
  int particleCount = 5;
  float spawnRadiuses = 1, maxDistance = 3;  // between clusters, in brush sizes
};

// A shining line.
class GlowBrush : public GameColoringBrushBase {
  FIELDS(GameColoringBrushBase, maxDistance)

 protected:
  void StartPaintRenderer(Vec2 start) override;
  void UpdatePaintRenderer(Vec2 newPosition) override;

 private:
  float maxDistance = 0.1f;  // in brush sizes
};

// One stamp larger than any picture: a touch floods its region.
class FillBrush : public GameColoringBrushBase {
  FIELDS(GameColoringBrushBase)
  FillBrush() { brushSize = 25; }

 protected:
  void StartPaintRenderer(Vec2) override { Stamp({}); }
  bool BeginsWithFirstEntry() const override { return true; }
};

// What a paint balloon leaves; its texture is the splash's shape.
class SplashPaintBrush : public GameColoringBrushBase {
  FIELDS(GameColoringBrushBase)
  void SetTexture(const Ref<Sprite>& shape) override { currentBrushTexture = shape; }

 protected:
  void StartPaintRenderer(Vec2 start) override { Stamp(start, AnyTurn()); }
};

// A roller: it uncovers a pattern that lies still on the picture.
class TextureColoring : public GameColoringBrushBase {
  FIELDS(GameColoringBrushBase, maxDistance)
  TextureColoring() { enablePatternTexture = true; }
  void SetColor(const Color&) override {}

 protected:
  void UpdatePaintRenderer(Vec2 newPosition) override;
  bool BeginsWithFirstEntry() const override { return true; }

 private:
  float maxDistance = 0.1f;  // in brush sizes
};

// Two brushes in one stroke, the second over the first.
class CombinedBrush : public GameColoringBrushBase {
  FIELDS(GameColoringBrushBase, One, Two)
  void Init() override;
  void SetColor(const Color& color) override;
  void SetTexture(const Ref<Sprite>& pattern) override;
  Color GetNextColor() override { return One->GetNextColor(); }
  void StartPaint(Stamps& stamps, Vec2 start) override;
  void UpdatePaint(Stamps& stamps, Vec2 newPosition) override;

 private:
  Ref<GameColoringBrushBase> One, Two;
};

}  // namespace lumo::Colouring
