/*
 * Turns the path of a finger into stamps, grouped in batches that share material, shape and
 * pattern. StartPaint picks the look of a stroke and notes its start; the brush's own renderer
 * methods then place stamps with Stamp, which writes to the Stamps given to the current call.
 */
#include "colouring/brushes/brush.h"

namespace lumo::Colouring {

REGISTER_TYPE(BrushColors)
REGISTER_TYPE(BrushSprites)

StampBatch& Stamps::BatchFor(const Ref<Material>& material, const Ref<Sprite>& shape, const Ref<Sprite>& pattern) {
  // Only the last batch is compared: joining an earlier one would change the order in which stamps
  // lie over each other.
  const bool goesOn = !batches.empty() && batches.back().material == material && batches.back().shape == shape &&
                      batches.back().pattern == pattern;
  if (!goesOn) batches.push_back({material, shape, pattern, {}, {}});
  return batches.back();
}

void Stamps::Append(const Stamps& more) {
  for (const StampBatch& from : more.batches) {
    StampBatch& to = BatchFor(from.material, from.shape, from.pattern);
    // Poses and colors run in parallel, one color for each pose, so both grow together.
    to.poses.insert(to.poses.end(), from.poses.begin(), from.poses.end());
    to.colors.insert(to.colors.end(), from.colors.begin(), from.colors.end());
  }
}

void GameColoringBrushBase::StartPaint(Stamps& stamps, Vec2 start) {
  if (enableRandomBrush) {
    if (brushColors) SetColor(GetNextColor());
    if (enableRandomBrushTexture && brushTextures) currentBrushTexture = GetNexBrushTexture();
    if (enableRandomPatternTexture && enablePatternTexture) currentPattenTexture = GetNextPattern();
  }
  // Set anew in each call and before the renderer runs, because Stamp writes through it.
  _stamps = &stamps;
  _lastSpawnPos = start;
  StartPaintRenderer(start);
}

void GameColoringBrushBase::UpdatePaint(Stamps& stamps, Vec2 newPosition) {
  _stamps = &stamps;
  UpdatePaintRenderer(newPosition);
}

void GameColoringBrushBase::Stamp(Vec2 place, float degrees, float scale, std::optional<Color> color) {
  StampBatch& batch =
      _stamps->BatchFor(materialPaint, currentBrushTexture, enablePatternTexture ? currentPattenTexture : nullptr);
  batch.poses.push_back(StampAt(place, degrees, scale * brushSize));
  batch.colors.push_back(color.value_or(brushColor));
}

// Moves one spacing towards the finger and says whether it did, so it can be called until false.
// From 0 to a finger at 1 with spacing 0.3 it stops at 0.3, 0.6 and 0.9; the remaining 0.1 is left
// for the next move.
bool GameColoringBrushBase::StepTowards(Vec2 finger, float spacing) {
  constexpr float kLeastSpacing = 0.01f;
  // With a spacing of 0 it would return true forever without getting anywhere.
  spacing = std::max(spacing, kLeastSpacing);
  if (Distance(_lastSpawnPos, finger) < spacing) return false;
  _lastSpawnPos += (finger - _lastSpawnPos).Normalized() * spacing;
  return true;
}

float GameColoringBrushBase::Hue() const {
  float hue = 0, saturation = 0, value = 0;
  brushColor.ToHsv(hue, saturation, value);
  return hue;
}

}  // namespace lumo::Colouring
