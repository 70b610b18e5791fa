#pragma once

#include "engine/draw/command_list.h"
#include "engine/engine.h"

namespace lumo::Colouring {

class BrushColors : public DataAsset {
  FIELDS(DataAsset, arrayColors, spokenNames)
  std::vector<Color> arrayColors;
  std::vector<std::string> spokenNames;  // a line for each, if any
};

class BrushSprites : public DataAsset {
  FIELDS(DataAsset, arraySprites)
  std::vector<Ref<Sprite>> arraySprites;
};
using IconSprites = BrushSprites;

// Stamps that look alike but for pose and colour. A pose places a square with its corners at +-1.
struct StampBatch {
  Ref<Material> material;
  Ref<Sprite> shape, pattern;
  std::vector<Affine> poses;
  std::vector<Color> colors;
};

// In the order of drawing. They hold all that chance decided, so drawing them again gives the same pixels.
struct Stamps {
  std::vector<StampBatch> batches;
  StampBatch& BatchFor(const Ref<Material>& material, const Ref<Sprite>& shape, const Ref<Sprite>& pattern);
  void Append(const Stamps& more);
};

// Turns the way of a finger into stamps. Whoever holds it draws them and keeps them for undo.
class GameColoringBrushBase : public DataAsset {
  FIELDS(DataAsset, brushSprite, materialPaint, brushSize, brushColor, brushColors, enableRandomBrush,
         currentBrushTexture, enableRandomBrushTexture, brushTextures, enablePatternTexture, currentPattenTexture,
         enableRandomPatternTexture, brushPatterns)
  Ref<Sprite> brushSprite;         // on its button
  bool enableRandomBrush = false;  // each stroke takes the next colour, shape and pattern of its own lists

  virtual void Init() {}  // it will paint soon
  virtual void SetColor(const Color& color) { brushColor = color; }
  virtual void SetTexture(const Ref<Sprite>& pattern) { currentPattenTexture = pattern; }
  virtual Color GetNextColor() { return Next(brushColors->arrayColors, _brushColorIndex); }
  Ref<Sprite> GetNextPattern() { return Next(brushPatterns->arraySprites, brushPatternIndex); }
  Ref<Sprite> GetNexBrushTexture() { return Next(brushTextures->arraySprites, brushTextureIndex); }

  virtual void StartPaint(Stamps& stamps, Vec2 start);
  virtual void UpdatePaint(Stamps& stamps, Vec2 newPosition);

 protected:
  // What a touch leaves, and what a move does.
  virtual void StartPaintRenderer(Vec2 start) { Stamp(start); }
  virtual void UpdatePaintRenderer(Vec2 newPosition) {}
  virtual bool BeginsWithFirstEntry() const { return false; }  // else its lists are walked from their second

  void Stamp(Vec2 place, float degrees = 0, float scale = 1, std::optional<Color> color = {});
  // Moves `_lastSpawnPos` one step on; false when the finger is nearer than that. The rest counts next time.
  bool StepTowards(Vec2 finger, float spacing);
  static float AnyTurn() { return static_cast<float>(Random::Range(0, 360)); }
  float Hue() const;

  Ref<Material> materialPaint;
  float brushSize = 1;  // half a stamp's width
  Color brushColor;
  Ref<BrushColors> brushColors;
  Ref<Sprite> currentBrushTexture, currentPattenTexture;
  bool enableRandomBrushTexture = true, enablePatternTexture = false, enableRandomPatternTexture = true;
  Ref<BrushSprites> brushTextures, brushPatterns;
  Vec2 _lastSpawnPos;

 private:
  template <class T>
  T Next(const std::vector<T>& list, size_t& index) const {
    const size_t before = std::exchange(index, index + 1 < list.size() ? index + 1 : 0);
    return list.at(BeginsWithFirstEntry() ? before : index);
  }

  size_t _brushColorIndex = 0, brushTextureIndex = 0, brushPatternIndex = 0;
  Stamps* _stamps = nullptr;  // of the running call
};

}  // namespace lumo::Colouring
